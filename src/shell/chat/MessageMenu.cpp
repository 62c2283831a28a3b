#include "MessageMenu.h"

#include "CallSessions.h"
#include "ChatDecision.h"
#include "ChatHistory.h"
#include "Clock.h"
#include "DateText.h"
#include "Membership.h"
#include "MessageAction.h"
#include "MessageActions.h"

#include <algorithm>

namespace {

QSet<QString> peopleIn(const Conversation& conversation) {
    QSet<QString> people;
    for (const auto& member : conversation.membership.members())
        if (member.user && member.user->kind == u"person")
            people.insert(member.userId);
    return people;
}

/// Events have no menu.
bool isEvent(const ChatMessage& message) {
    const auto& decision = message.content.decision;
    return spokenSession(message) || message.recalled() || message.content.contentType == u"activity" ||
           message.approvalNotice() || (decision && decision->approval() && decision->result());
}

std::vector<MenuEntry> entriesOf(const ShownMessage& shown) {
    const auto& message = *shown.message;
    const auto& conversation = shown.conversation;
    const bool isTickle = message.content.contentType == u"tickle";
    const bool recalls =
        message.canRecall(conversation.chat, conversation.accountID(), peopleIn(conversation), Clock::date());
    const MenuEntry recall{.title = MessageMenu::tr("Recall"),
                           .icon = "vyn-symbol-undo",
                           .destructive = true,
                           .page = "RecallPage",
                           .values = {{"tickle", isTickle}}};
    if (isTickle)
        return recalls ? std::vector{recall} : std::vector<MenuEntry>();
    if (isEvent(message))
        return {};

    std::vector<MenuEntry> entries;
    for (const auto* feature : messageFeatures())
        if (feature->entries)
            std::ranges::move(feature->entries(shown), std::back_inserter(entries));
    const MenuEntry line{.kind = MenuEntry::Kind::line};
    if (const auto date = message.date()) {
        entries.push_back(line);
        entries.push_back({.kind = MenuEntry::Kind::note, .title = dateText(*date, "yMMMdjmmss")});
    }
    entries.push_back(line);
    entries.push_back(recalls ? recall
                              : MenuEntry{.title = MessageMenu::tr("Delete for me"),
                                          .icon = "vyn-symbol-trash",
                                          .destructive = true,
                                          .page = "RemovePage"});
    return entries;
}

} // namespace

std::optional<SharedMessage> MessageMenu::message() const {
    return conversation.value() ? conversation->history.original(messageId) : std::nullopt;
}

std::vector<MenuEntry> MessageMenu::now() const {
    const auto known = message();
    return known ? entriesOf({*known, *conversation.value(), attachment, selected})
                 : std::vector<MenuEntry>();
}

void MessageMenu::recall() {
    if (const auto known = message())
        conversation->get<MessageActions>().begin(MessageAction::recall(), *known);
}

void MessageMenu::remove() {
    if (const auto known = message())
        conversation->get<MessageActions>().begin(MessageAction::remove(), *known);
}

#include "moc_MessageMenu.cpp"
