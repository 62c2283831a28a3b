#include "LauncherBadge.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusServiceWatcher>
#include <QGuiApplication>

namespace {

/// The number that was set last.
int shown = 0;

void sendNumber() {
    auto update =
        QDBusMessage::createSignal("/com/vyn/VynOS/Badge", "com.canonical.Unity.LauncherEntry", "Update");
    update << QStringLiteral("application://%1.desktop").arg(QGuiApplication::desktopFileName())
           << QVariantMap{{"count", qint64(shown)}, {"count-visible", shown > 0}};
    QDBusConnection::sessionBus().send(update);
}

/// Sends the number again when a launcher starts, because it has missed the earlier signals. Launchers that
/// show numbers register this service.
void followLaunchers() {
    static auto* const launcher =
        new QDBusServiceWatcher("com.canonical.Unity", QDBusConnection::sessionBus(),
                                QDBusServiceWatcher::WatchForRegistration, qApp);
    static const auto follows =
        QObject::connect(launcher, &QDBusServiceWatcher::serviceRegistered, launcher, sendNumber);
}

} // namespace

void setLauncherBadge(int number) {
    shown = number;
    followLaunchers();
    sendNumber();
}
