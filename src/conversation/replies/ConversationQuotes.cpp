#include "APIRequest.h"
#include "Conversation.h"

#include <QScopeGuard>

// Messages that other messages refer to.

std::optional<SharedMessage> Conversation::original(const QString& id) const {
    if (auto loaded = loadedMessage(id))
        return loaded;
    const auto fetched = quoted.value().find(id);
    return fetched == quoted.value().end() ? std::nullopt : std::optional(fetched->second);
}

std::optional<SharedMessage> Conversation::quote() const {
    return saved().parentId ? original(*saved().parentId) : std::nullopt;
}

void Conversation::chooseQuote(const ChatMessage* message) {
    if (message && message->conversationId != id())
        return;
    auto draft = saved();
    draft.parentId = message ? std::optional(message->messageId) : std::nullopt;
    setSaved(std::move(draft));
    if (!message)
        return;
    // The reply outlives its message's place in the loaded history.
    auto quotes = quoted.value();
    quotes.insert_or_assign(message->messageId, *message);
    quoted = quotes;
}

Task<> Conversation::fetchQuote(QString id) {
    if (accessDenied || original(id))
        co_return;
    const auto token = QUuid::createUuid();
    quoteRequests[id] = token;
    const auto revision = quoteRevision.value();
    const auto isCurrent = [this, id, token] {
        const auto request = quoteRequests.find(id);
        return request != quoteRequests.end() && request->second == token;
    };
    const auto done = qScopeGuard([&] {
        if (isCurrent())
            quoteRequests.erase(id);
    });
    try {
        const auto message = co_await session.read<std::optional<ChatMessage>>(
            APIRequest("/messages/" + pathSegment(id), HTTPMethod::get));
        checkCancelled();
        if (quoteRevision.value() != revision || !isCurrent() || !message || message->messageId != id ||
            message->conversationId != this->id() || !message->visible())
            co_return;
        auto quotes = quoted.value();
        quotes.insert_or_assign(id, *message);
        quoted = quotes;
    } catch (const std::exception&) {
        // The quote stays unavailable until a later fetch succeeds.
    }
}
