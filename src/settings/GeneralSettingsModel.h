#pragma once

#include "Observed.h"
#include "Task.h"

#include <QDBusServiceWatcher>
#include <QtQml/qqmlregistration.h>

/// What holds for this computer, whoever is signed in: which program this is, and how it tells of new
/// messages.
class GeneralSettingsModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString version READ version CONSTANT)
    OBSERVED(bool, alerts)
    OBSERVED(bool, sound)
    /// The desktop has a place for a tray icon.
    DERIVED(bool, trayExists)

public:
    GeneralSettingsModel();

    QString version() const;

private:
    Task<> findTray();

    QDBusServiceWatcher panel;
    QPropertyNotifier alertsChange, soundChange;
    TaskScope scope;
};
