#include "ChatEvents.h"
#include "WebSocket.h"

#include <QScopeGuard>

// Requests over the realtime channel. ChatEvents.cpp manages the connection.

namespace {

ChatEvents::Message typingMessage(const QString& conversation, bool active) {
    return {.type = active ? "typing.started" : "typing.stopped",
            .payload = {{"conversation_id", conversation}},
            .requestID = ChatEvents::newID()};
}

} // namespace

Task<> ChatEvents::watch(QSet<QString> conversations) {
    selected = std::move(conversations);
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
        const auto conversation = removes ? *unwanted.begin() : *missing.begin();
        try {
            // After unsubscribing, the client can't report any more that the user has stopped typing.
            if (removes && typed.remove(conversation))
                co_await send(current, typingMessage(conversation, false));
            co_await send(current, {.type = removes ? "unsubscribe" : "subscribe",
                                    .payload = {{"conversation_id", conversation}},
                                    .requestID = newID()});
        } catch (const std::exception&) {
            current->cancel();
            co_return;
        }
        if (socket != current)
            co_return;
        if (removes)
            subscribed.remove(conversation);
        else
            subscribed.insert(conversation);
    }
}

void ChatEvents::typing(const QString& conversation, bool active) {
    if (!isConnected || !socket || !selected.contains(conversation))
        return;
    if (active)
        typed.insert(conversation);
    else
        typed.remove(conversation);
    scope.start([this, current = socket, conversation, active]() -> Task<> {
        try {
            co_await send(current, typingMessage(conversation, active));
        } catch (const std::exception&) {
        }
    });
}
