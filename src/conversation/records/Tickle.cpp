#include "Tickle.h"

#include "ChatMessage.h"
#include "ShownName.h"

#include <QCoreApplication>

std::optional<QString> tickleRecipient(const ChatMessage& message) {
    if (message.content.contentType != u"tickle" || !message.mentions || message.mentions->size() != 1)
        return std::nullopt;
    return message.mentions->front().userId;
}

QString tickleLine(const ChatMessage& message, const QString& reader) {
    const auto translated = [](const char* text) { return QCoreApplication::translate("Tickle", text); };
    const auto& tickle = message.content.tickle;
    const auto recipient = tickleRecipient(message);
    if (!tickle || !recipient)
        return message.content.activityText.value_or(message.content.displayText());

    const auto actor = message.isOwn(reader) ? translated("You") : inSentence(message.author.name());
    const auto target = inSentence(shownName(tickle->targetDisplayName));
    const auto tickled = inSentence(tickle->tickleText.value_or(QString()));
    const bool isReader = recipient == reader;
    if (tickled.isEmpty())
        return isReader ? translated("%1 tickled you").arg(actor)
                        : translated("%1 tickled %2").arg(actor, target);
    return isReader ? translated("%1 tickled your %2").arg(actor, tickled)
                    : translated("%1 tickled %2's %3").arg(actor, target, tickled);
}

bool canRecallTickle(const ChatMessage& message, const QString& account, const QDateTime& now) {
    const auto recipient = tickleRecipient(message);
    return message.isOwn(account) && message.visible() && message.content.tickle &&
           !message.content.tickle->targetIsVyn && recipient && !recipient->isEmpty() &&
           recipient != account && message.withinRecallTime(now);
}
