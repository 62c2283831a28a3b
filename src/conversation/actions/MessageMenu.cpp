#include "MessageMenu.h"

#include "ChatHistory.h"
#include "Clock.h"
#include "MessageAction.h"
#include "MessageActions.h"
#include "ReactionChips.h"
#include "SenderProfile.h"
#include "Tickle.h"
#include "Tickles.h"

MessageMenu::MessageMenu() {
    attachment = -1;
    chips.setBinding([this]() -> QVariantList {
        // The history is no binding's to follow row by row: its rows change as a whole.
        const auto known = room.value() && !room->history.rows().empty() ? message() : std::nullopt;
        return known ? reactionChips(*known, *room.value(), ReactionView::details) : QVariantList();
    });
    sender.setBinding([this] {
        const auto known = message();
        const auto person = known ? senderProfile(*known) : std::nullopt;
        return person ? ProfileSubject::of(*person) : ProfileSubject();
    });
    isTickle.setBinding([this] {
        const auto known = message();
        return known && known->content.contentType == u"tickle";
    });
    roomChange = room.addNotifier(
        [this] { connect(&room->get<Tickles>(), &Tickles::sent, this, &MessageMenu::showTickle); });
}

std::optional<ChatMessage> MessageMenu::message() const {
    const auto known = room.value() ? room->history.original(messageId) : std::nullopt;
    return known ? std::optional(**known) : std::nullopt;
}

QVariantList MessageMenu::open() {
    const auto known = message();
    entries = known ? entriesOf(*known) : std::vector<Entry>();
    QVariantList shown;
    for (const auto& entry : entries)
        shown.append(QVariantMap{{"kind", int(entry.kind)},
                                 {"title", entry.title},
                                 {"iconName", entry.icon},
                                 {"available", entry.enabled},
                                 {"destructive", entry.destructive},
                                 {"emoji", entry.emoji}});
    return shown;
}

void MessageMenu::choose(int index) {
    const auto entry = entries.at(size_t(index));
    if (entry.work)
        entry.work();
    if (!entry.page.isEmpty())
        Q_EMIT pageWanted(entry.page);
}

void MessageMenu::react(const QString& emoji) {
    if (const auto known = message())
        room->get<MessageActions>().react(emoji, *known);
}

void MessageMenu::recall() {
    if (const auto known = message())
        room->get<MessageActions>().begin(MessageAction::recall(), *known);
}

void MessageMenu::remove() {
    if (const auto known = message())
        room->get<MessageActions>().begin(MessageAction::remove(), *known);
}

bool MessageMenu::canTickle() const {
    const auto known = message();
    return known && room->get<Tickles>().target(*known);
}

void MessageMenu::tickle() {
    if (!canTickle())
        return;
    nudging = messageId;
    room->get<Tickles>().tickle(*message());
}

void MessageMenu::showTickle(const ChatMessage& source, const ChatMessage& tickle) {
    // Another screen shows the same chat, or this one is about another message by now.
    if (source.messageId != std::exchange(nudging, {}) || source.messageId != messageId)
        return;
    lastTickle = tickle;
    tickledName = tickle.content.tickle->targetDisplayName;
    canRecallTickle = ::canRecallTickle(tickle, room->accountID(), Clock::date());
    Q_EMIT tickled();
}

void MessageMenu::recallTickle() {
    if (lastTickle)
        room->get<Tickles>().recall(*lastTickle);
}

#include "moc_MessageMenu.cpp"
