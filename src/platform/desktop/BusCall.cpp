#include "BusCall.h"

#include "SharedPromise.h"

#include <QDBusPendingCallWatcher>

BusFailure::BusFailure(const QDBusMessage& reply)
    : name(reply.errorName())
    , message(reply.errorMessage()) {}

QString BusFailure::description() const {
    return message.isEmpty() ? name : message;
}

Task<QVariantList> callOnBus(QDBusConnection bus, QDBusMessage request, std::chrono::milliseconds timeout) {
    const SharedPromise<QDBusMessage> answer;
    QDBusPendingCallWatcher watcher(bus.asyncCall(request, int(timeout.count())));
    QObject::connect(&watcher, &QDBusPendingCallWatcher::finished, &watcher,
                     [&] { answer.resolve(watcher.reply()); });
    // `finished` is never emitted without a connection to the bus.
    if (!bus.isConnected())
        answer.resolve(watcher.reply());
    const auto reply = co_await answer;
    if (reply.type() != QDBusMessage::ReplyMessage)
        throw BusFailure(reply);
    co_return reply.arguments();
}
