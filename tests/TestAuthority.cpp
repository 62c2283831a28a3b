#include "TestAuthority.h"

#include <QDBusArgument>
#include <QDBusMessage>

TestAuthority::TestAuthority()
    : bus(QDBusConnection::connectToBus(QDBusConnection::SystemBus, "authority")) {
    bus.registerVirtualObject("/org/freedesktop/PolicyKit1/Authority", this);
    bus.registerService("org.freedesktop.PolicyKit1");
}

TestAuthority::~TestAuthority() {
    QDBusConnection::disconnectFromBus("authority");
}

bool TestAuthority::handleMessage(const QDBusMessage& message, const QDBusConnection& connection) {
    if (message.member() == u"CancelCheckAuthorization") {
        wasCancelled = message.arguments().constFirst() == asked.value(4);
        return true;
    }
    asked = message.arguments();
    if (reply == Reply::never)
        return true;
    QDBusArgument result;
    result.beginStructure();
    result << (reply == Reply::yes) << (reply == Reply::cannotAsk) << QMap<QString, QString>();
    result.endStructure();
    return connection.send(message.createReply(QVariant::fromValue(result)));
}
