#include "TestNotifications.h"

namespace {

const auto name = QStringLiteral("org.freedesktop.Notifications");

} // namespace

TestNotifications::TestNotifications(QStringList abilities)
    : bus(QDBusConnection::connectToBus(QDBusConnection::SessionBus, name))
    , abilities(std::move(abilities)) {
    bus.registerObject("/org/freedesktop/Notifications", this,
                       QDBusConnection::ExportAllSlots | QDBusConnection::ExportAllSignals);
    bus.registerService(name);
}

TestNotifications::~TestNotifications() {
    bus.unregisterService(name);
    QDBusConnection::disconnectFromBus(name);
}

uint TestNotifications::Notify(const QString& /*program*/, uint replaced, const QString& /*icon*/,
                               const QString& title, const QString& body, const QStringList& actions,
                               const QVariantMap& hints, int /*duration*/) {
    const uint number = replaced != 0 ? replaced : ++last;
    shown[number] = {title, body, actions, hints};
    return number;
}

void TestNotifications::CloseNotification(uint number) {
    if (shown.erase(number) > 0)
        Q_EMIT NotificationClosed(number, 3);
}

#include "moc_TestNotifications.cpp"
