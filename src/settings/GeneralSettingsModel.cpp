#include "GeneralSettingsModel.h"

#include "BusCall.h"
#include "TrayIcon.h"
#include "Version.h"

GeneralSettingsModel::GeneralSettingsModel()
    : panel(QString(TrayIcon::panelService), QDBusConnection::sessionBus(),
            QDBusServiceWatcher::WatchForOwnerChange) {
    connect(&panel, &QDBusServiceWatcher::serviceOwnerChanged, this,
            [this](const QString&, const QString&, const QString& owner) { trayExists = !owner.isEmpty(); });
    // Assume a tray until the desktop has answered, so that the page doesn't jump if there is one.
    trayExists = true;
    scope.start(findTray());
}

Task<> GeneralSettingsModel::findTray() {
    auto question = QDBusMessage::createMethodCall("org.freedesktop.DBus", "/org/freedesktop/DBus",
                                                   "org.freedesktop.DBus", "NameHasOwner");
    question << QString(TrayIcon::panelService);
    try {
        const auto answer = co_await callOnBus(QDBusConnection::sessionBus(), question);
        trayExists = answer.value(0).toBool();
    } catch (const BusFailure&) {
        trayExists = false;
    }
}

QString GeneralSettingsModel::version() const {
    return tr("Version %1 (%2)").arg(programVersion(), buildNumber());
}

#include "moc_GeneralSettingsModel.cpp"
