#pragma once

#include "Observed.h"
#include "Task.h"

#include <QDBusServiceWatcher>
#include <QtQml/qqmlregistration.h>

/// The program's version, and whether the desktop shows tray icons.
class GeneralSettingsModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString version READ version CONSTANT)
    /// The desktop has a place for a tray icon.
    DERIVED(bool, trayExists)

public:
    GeneralSettingsModel();

    QString version() const;

private:
    Task<> findTray();

    QDBusServiceWatcher panel;
    TaskScope scope;
};
