#include "TickleModel.h"

#include "ChatHistory.h"
#include "Clock.h"
#include "ShownName.h"
#include "Tickle.h"
#include "Tickles.h"

TickleModel::TickleModel() {
    conversation.onChange(
        this, [this] { connect(&conversation->get<Tickles>(), &Tickles::sent, this, &TickleModel::show); });
}

bool TickleModel::possible() const {
    const auto message = conversation->history.original(messageId);
    return message && conversation->get<Tickles>().target(**message);
}

void TickleModel::send() {
    if (!possible())
        return;
    sources.insert(messageId);
    conversation->get<Tickles>().tickle(**conversation->history.original(messageId));
}

void TickleModel::show(const ChatMessage& message, const ChatMessage& tickle) {
    // Another view of the same chat may have sent this nudge.
    if (!sources.remove(message.messageId))
        return;
    const bool canRecall = canRecallTickle(tickle, conversation->accountID(), Clock::date());
    if (canRecall)
        recallable.insert(tickle.messageId, tickle);
    Q_EMIT sent(message.messageId, shownName(tickle.content.tickle->targetDisplayName),
                canRecall ? tickle.messageId : QString());
}

void TickleModel::recall(const QString& tickle) {
    if (recallable.contains(tickle))
        conversation->get<Tickles>().recall(recallable.take(tickle));
}

#include "moc_TickleModel.cpp"
