#include "TickleModel.h"

#include "ChatHistory.h"
#include "Clock.h"
#include "Tickle.h"
#include "Tickles.h"

TickleModel::TickleModel() {
    roomChange = room.addNotifier(
        [this] { connect(&room->get<Tickles>(), &Tickles::sent, this, &TickleModel::show); });
}

bool TickleModel::possible() const {
    const auto message = room->history.original(messageId);
    return message && room->get<Tickles>().target(**message);
}

void TickleModel::send() {
    if (!possible())
        return;
    source = messageId;
    room->get<Tickles>().tickle(**room->history.original(messageId));
}

void TickleModel::show(const ChatMessage& message, const ChatMessage& tickle) {
    // Another screen shows the same chat, or this one is about another message by now.
    if (message.messageId != std::exchange(source, {}) || message.messageId != messageId)
        return;
    last = tickle;
    name = tickle.content.tickle->targetDisplayName;
    canRecall = canRecallTickle(tickle, room->accountID(), Clock::date());
    Q_EMIT sent();
}

void TickleModel::recall() {
    if (last)
        room->get<Tickles>().recall(*last);
}

#include "moc_TickleModel.cpp"
