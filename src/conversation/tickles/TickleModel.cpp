#include "TickleModel.h"

#include "ChatHistory.h"
#include "Clock.h"
#include "ShownName.h"
#include "Tickle.h"
#include "Tickles.h"

TickleModel::TickleModel() {
    room.onChange(this, [this] { connect(&room->get<Tickles>(), &Tickles::sent, this, &TickleModel::show); });
}

bool TickleModel::possible() const {
    const auto message = room->history.original(messageId);
    return message && room->get<Tickles>().target(**message);
}

void TickleModel::send() {
    if (!possible())
        return;
    sources.insert(messageId);
    room->get<Tickles>().tickle(**room->history.original(messageId));
}

void TickleModel::show(const ChatMessage& message, const ChatMessage& tickle) {
    // Another view of the same chat may have sent this nudge.
    if (!sources.remove(message.messageId))
        return;
    const bool canRecall = canRecallTickle(tickle, room->accountID(), Clock::date());
    if (canRecall)
        recallable.insert(tickle.messageId, tickle);
    Q_EMIT sent(message.messageId, shownName(tickle.content.tickle->targetDisplayName),
                canRecall ? tickle.messageId : QString());
}

void TickleModel::recall(const QString& tickle) {
    if (recallable.contains(tickle))
        room->get<Tickles>().recall(recallable.take(tickle));
}

#include "moc_TickleModel.cpp"
