#pragma once

#include "DesktopShortcut.h"

#include <QDBusConnection>

/// A global shortcut that is registered with KDE's own service, KGlobalAccel.
class KdeShortcut final : public DesktopShortcut {
    Q_OBJECT
public:
    KdeShortcut();
    ~KdeShortcut() override;

    Task<bool> begin(QKeyCombination keys, QString title) override;

private Q_SLOTS:
    void handlePress(const QString& program, const QString& action);

private:
    QDBusConnection bus;
    /// The ids of the program and the action, and then their titles.
    QStringList action;
};
