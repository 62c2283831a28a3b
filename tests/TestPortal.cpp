#include "TestPortal.h"

#include <QDBusArgument>
#include <QDBusMessage>

namespace {

const auto serviceName = QStringLiteral("org.freedesktop.portal.Desktop");
const auto path = QStringLiteral("/org/freedesktop/portal/desktop");

} // namespace

// This needs a separate connection, because calls within one connection don't reach the bus.
TestPortal::TestPortal()
    : bus(QDBusConnection::connectToBus(QDBusConnection::SessionBus, "portal")) {
    bus.registerVirtualObject(path, this, QDBusConnection::SubPath);
    if (!bus.registerService(serviceName))
        qFatal("No portal for the tests");
}

TestPortal::~TestPortal() {
    bus.unregisterObject(path, QDBusConnection::UnregisterTree);
    QDBusConnection::disconnectFromBus("portal");
}

void TestPortal::choose(const QList<QUrl>& files) {
    answer({{"uris", QUrl::toStringList(files, QUrl::FullyEncoded)}});
}

void TestPortal::answer(const QVariantMap& results) {
    response = 0;
    this->results = results;
}

bool TestPortal::handleMessage(const QDBusMessage& message, const QDBusConnection& connection) {
    if (message.member() == u"Close") {
        wasClosed |= inhibited.erase(message.path()) == 0;
        return true;
    }
    if (message.member() == u"Inhibit") {
        const auto inhibition = path + "/request/" + QString::number(++inhibitions);
        inhibited[inhibition] = message.arguments().at(1).toUInt();
        return connection.send(message.createReply(QVariant::fromValue(QDBusObjectPath(inhibition))));
    }
    method = message.member();
    title = message.arguments().size() > 2 ? message.arguments().at(1).toString() : QString();
    options = qdbus_cast<QVariantMap>(message.arguments().constLast());

    const auto caller = message.service();
    const auto request = path + "/request/" + QString(caller).mid(1).replace(u'.', u'_') + '/' +
                         options["handle_token"].toString();
    connection.send(message.createReply(QVariant::fromValue(QDBusObjectPath(request))));
    if (response < 0)
        return true;
    auto signal =
        QDBusMessage::createTargetedSignal(caller, request, "org.freedesktop.portal.Request", "Response");
    signal << uint(response) << results;
    return connection.send(signal);
}
