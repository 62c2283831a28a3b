#include "Quotes.h"

#include "APIRequest.h"
#include "ChatHistory.h"

#include <QScopeGuard>

Quotes::Quotes(Conversation& room)
    : ChatPart(room) {
    connect(&room.history, &ChatHistory::overtaken, this, [this](const QString& id) { requests.erase(id); });
}

Task<> Quotes::fetch(QString id) {
    if (room.accessDenied || room.history.original(id))
        co_return;
    const auto token = QUuid::createUuid();
    requests[id] = token;
    const auto isCurrent = [this, id, token] {
        const auto request = requests.find(id);
        return request != requests.end() && request->second == token;
    };
    const auto done = qScopeGuard([&] {
        if (isCurrent())
            requests.erase(id);
    });
    try {
        const auto message = co_await room.read<std::optional<ChatMessage>>(
            APIRequest("/messages/" + pathSegment(id), HTTPMethod::get));
        if (isCurrent() && message && message->messageId == id && message->conversationId == room.id() &&
            message->visible())
            room.history.keepQuoted(*message);
    } catch (const std::exception&) {
    }
}
