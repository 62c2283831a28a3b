#include "AppAppearance.h"
#include "ChatDraft.h"
#include "ConversationViewModel.h"
#include "HistorySync.h"
#include "Membership.h"
#include "MessageList.h"
#include "Outbox.h"
#include "ReadingPositions.h"
#include "RowHeights.h"
#include "TranscriptRows.h"
#include "Typing.h"
#include "VynComputer.h"
#include "VynCreation.h"

#include <QLocale>
#include <algorithm>

// Provides the values that the view shows.

void ConversationViewModel::showMessages() {
    someoneTypes.setBinding(
        [this] { return !conversation->typing.people.value().empty() || awaitsGreeting(); });
    collection.setBinding([this] { return messages(); });
    messageList->collection.setBinding([this] { return collection.value(); });
    group.setBinding([this] { return conversation->chat.value().type == u"group"; });
    appearance.setBinding([this] { return &conversation->session.get<AppAppearance>(); });
    typingNames.setBinding([this] { return QLocale().createSeparatedList(whoIsTyping()); });
    typingSummary.setBinding([this] {
        const auto count = whoIsTyping().size();
        if (count == 0)
            return tr("Typing");
        return (count == 1 ? tr("%1 is typing") : tr("%1 are typing")).arg(typingNames);
    });
    loadingOlder.setBinding([this] {
        if (timeline.window.value().start(timeline.rows()) > 0)
            return false;
        return timeline.passage ? timeline.passage->loading.value()
                                : conversation->historySync.loading.value();
    });
}

void ConversationViewModel::showState() {
    computer.setBinding([this] {
        auto* const agent = agentComputer();
        return agent && agent->showInChat ? agent : nullptr;
    });
    const auto hasNothing = [this] {
        return conversation->history.loaded().messages.empty() && conversation->outbox.sends().empty();
    };
    loadingFirst.setBinding([this, hasNothing] {
        return conversation->historySync.initial() && conversation->historySync.loading && hasNothing();
    });
    restriction.setBinding(
        [this] { return conversation->membership.postingRestriction().value_or(QString()); });
    leftDraft.setBinding(
        [this] { return restriction.value().isEmpty() ? QString() : conversation->draft.editor().text; });
    empty.setBinding([this, hasNothing] {
        return !conversation->historySync.initial() && hasNothing() &&
               !conversation->history.loaded().cursor && conversation->typing.people.value().empty() &&
               !awaitsGreeting() && conversation->historySync.error.value().isEmpty() &&
               restriction.value().isEmpty();
    });
    jumping.setBinding(
        [this] { return !timeline.jumpTarget.value().isEmpty() && timeline.highlighted.value().isEmpty(); });
    failure.setBinding([this]() -> QString {
        // `restriction` explains this, and trying again is pointless.
        if (conversation->accessDenied)
            return {};
        if (timeline.restoreFailed)
            return tr("Couldn’t restore your place.");
        if (timeline.passage && !timeline.passage->error.value().isEmpty())
            return timeline.passage->error;
        return conversation->historySync.error;
    });
}

MessageCollection ConversationViewModel::messages() const {
    const auto& rows = timeline.rows();
    const auto start = timeline.window.value().start(rows);
    const bool isLive = !timeline.passage;
    const bool sends = isLive && !conversation->accessDenied;
    const TranscriptRows shown({.messages = {rows.begin() + qsizetype(start), rows.end()},
                                .confirmed = conversation->outbox.confirmed,
                                .pending = sends ? conversation->outbox.sends() : std::vector<Outgoing>(),
                                .older = start > 0 || timeline.history().cursor,
                                .typing = isLive && someoneTypes});
    MessageCollection collection;
    collection.ids = shown.ids;
    collection.messages = {rows.begin() + qsizetype(start), rows.end()};
    if (start > 0)
        collection.preceding = rows[start - 1];
    collection.pending = shown.pending;
    collection.account = conversation->accountID();
    collection.firstUnread = timeline.firstUnread;
    collection.highlighted = timeline.highlighted;
    collection.returnedPhoto = timeline.returnedPhoto;
    collection.selection = selection.chosen;
    collection.position = timeline.scrollPosition;
    collection.startsAtEnd =
        timeline.firstUnread.value().isEmpty() && conversation->chat.value().unreadCount == 0 &&
        timeline.jumpTarget.value().isEmpty() && !chats->session.get<ReadingPositions>().at(positionKey());
    collection.followsEnd = isLive;
    collection.motion = timeline.motion;
    collection.heights = conversation->get<RowHeights>().heights;
    return collection;
}

VynComputer* ConversationViewModel::agentComputer() const {
    return conversation->isDirect()
               ? conversation->session.get<VynCreation>().knownComputer(conversation->id())
               : nullptr;
}

/// A new agent is connected, but hasn't written anything in this chat yet.
bool ConversationViewModel::awaitsGreeting() const {
    const auto* const agent = agentComputer();
    return agent && agent->waitingForGreeting &&
           std::ranges::none_of(timeline.rows(), [&vyn = agent->vyn](const SharedMessage& message) {
               const auto& author = message->author;
               return author.user.id == vyn.agent || (author.assistant && author.assistant->id == vyn.id);
           });
}

QStringList ConversationViewModel::whoIsTyping() const {
    if (!group)
        return {};
    QStringList names;
    for (const auto& [user, end] : conversation->typing.people.value()) {
        const auto member =
            std::ranges::find(conversation->membership.members(), user, &ChatDetails::Member::userId);
        names += member != conversation->membership.members().end() && member->user ? member->user->name()
                                                                                    : tr("Someone");
    }
    return names;
}
