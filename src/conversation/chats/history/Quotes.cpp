#include "Quotes.h"

#include "APIRequest.h"
#include "ChatHistory.h"
#include "HistorySync.h"
#include "LostReply.h"

Quotes::Quotes(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation.history, &ChatHistory::overtaken, this, [this](const QString& id) {
        const auto request = requests.extract(std::pair(this->conversation.revision.value(), id));
        if (const auto running = request ? request.mapped().lock() : nullptr)
            running->cancel();
    });
    connect(&conversation.historySync, &HistorySync::pageMerged, this, [this] {
        for (const auto& id : std::exchange(quotesToRetry, {}))
            scope.start(fetch(id));
    });
}

Task<> Quotes::fetch(QString id) {
    if (conversation.accessDenied || conversation.history.original(id))
        co_return;
    std::erase_if(requests, [](const auto& entry) { return entry.second.expired(); });
    const std::pair key(conversation.revision.value(), id);
    auto request = requests[key].lock();
    if (!request) {
        request = std::make_shared<const Request>(load(id));
        requests[key] = request;
    }
    try {
        co_await request->value();
    } catch (const std::exception& failure) {
        if (isOutage(failure))
            quotesToRetry.insert(id);
    }
}

Task<std::monostate> Quotes::load(QString id) {
    const auto message = co_await conversation.read<std::optional<ChatMessage>>(
        APIRequest("/messages/" + pathSegment(id), HTTPMethod::get));
    if (message && message->messageId == id && message->conversationId == conversation.id() &&
        message->visible())
        conversation.history.keepQuoted(*message);
    co_return {};
}
