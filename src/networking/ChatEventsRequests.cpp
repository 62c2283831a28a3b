#include "ChatEvents.h"
#include "WebSocket.h"

#include <QScopeGuard>

// Requests over the realtime channel. ChatEvents.cpp manages the connection.

namespace {

ChatEvents::Message typingMessage(const QString& room, bool active) {
    return {.type = active ? "typing.started" : "typing.stopped",
            .payload = {{"conversation_id", room}},
            .requestID = ChatEvents::newID()};
}

} // namespace

Task<> ChatEvents::watch(QSet<QString> rooms) {
    selected = std::move(rooms);
    const auto current = socket;
    // A running update notices the new selection after its current request.
    if (!isConnected || !current || syncing == current)
        co_return;
    syncing = current;
    const auto done = qScopeGuard([this, current] {
        if (syncing == current)
            syncing.reset();
    });
    while (isConnected && socket == current) {
        const auto unwanted = subscribed - selected;
        const auto missing = selected - subscribed;
        if (unwanted.isEmpty() && missing.isEmpty())
            co_return;
        const bool removes = !unwanted.isEmpty();
        const auto room = removes ? *unwanted.begin() : *missing.begin();
        try {
            // After unsubscribing, the client can't report any more that the user has stopped typing.
            if (removes && typed.remove(room))
                co_await send(current, typingMessage(room, false));
            co_await send(current, {.type = removes ? "unsubscribe" : "subscribe",
                                    .payload = {{"conversation_id", room}},
                                    .requestID = newID()});
        } catch (const std::exception&) {
            current->cancel();
            co_return;
        }
        if (socket != current)
            co_return;
        if (removes)
            subscribed.remove(room);
        else
            subscribed.insert(room);
    }
}

void ChatEvents::typing(const QString& room, bool active) {
    if (!isConnected || !socket || !selected.contains(room))
        return;
    if (active)
        typed.insert(room);
    else
        typed.remove(room);
    scope.start([this, current = socket, room, active]() -> Task<> {
        try {
            co_await send(current, typingMessage(room, active));
        } catch (const std::exception&) {
        }
    });
}
