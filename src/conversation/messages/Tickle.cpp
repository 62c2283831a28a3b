#include "Tickle.h"

#include "ChatMessage.h"

std::optional<QString> tickleRecipient(const ChatMessage& message) {
    if (message.content.contentType != u"tickle" || !message.mentions || message.mentions->size() != 1)
        return std::nullopt;
    return message.mentions->front().userId;
}

bool canRecallTickle(const ChatMessage& message, const QString& account, const QDateTime& now) {
    const auto recipient = tickleRecipient(message);
    return message.isOwn(account) && message.visible() && message.content.tickle &&
           !message.content.tickle->targetIsVyn && recipient && !recipient->isEmpty() &&
           recipient != account && message.withinRecallTime(now);
}
