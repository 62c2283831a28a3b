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
    someoneTypes.setBinding([this] { return !room->typing.people.value().empty() || awaitsGreeting(); });
    collection.setBinding([this] { return messages(); });
    messageList->collection.setBinding([this] { return collection.value(); });
    group.setBinding([this] { return room->chat.value().type == u"group"; });
    appearance.setBinding([this] { return &room->session.get<AppAppearance>(); });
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
        return timeline.passage ? timeline.passage->loading.value() : room->historySync.loading.value();
    });
}

void ConversationViewModel::showState() {
    computer.setBinding([this] {
        auto* const agent = agentComputer();
        return agent && agent->showInChat ? agent : nullptr;
    });
    const auto hasNothing = [this] {
        return room->history.loaded().messages.empty() && room->outbox.sends().empty();
    };
    loadingFirst.setBinding([this, hasNothing] {
        return room->historySync.initial() && room->historySync.loading && hasNothing();
    });
    restriction.setBinding([this] { return room->membership.postingRestriction().value_or(QString()); });
    leftDraft.setBinding(
        [this] { return restriction.value().isEmpty() ? QString() : room->draft.editor().text; });
    empty.setBinding([this, hasNothing] {
        return !room->historySync.initial() && hasNothing() && !room->history.loaded().cursor &&
               room->typing.people.value().empty() && !awaitsGreeting() &&
               room->historySync.error.value().isEmpty() && restriction.value().isEmpty();
    });
    jumping.setBinding(
        [this] { return !timeline.jumpTarget.value().isEmpty() && timeline.highlighted.value().isEmpty(); });
    failure.setBinding([this]() -> QString {
        // `restriction` explains this, and trying again is pointless.
        if (room->accessDenied)
            return {};
        if (timeline.restoreFailed)
            return tr("Couldn’t restore your place.");
        if (timeline.passage && !timeline.passage->error.value().isEmpty())
            return timeline.passage->error;
        return room->historySync.error;
    });
}

MessageCollection ConversationViewModel::messages() const {
    const auto& rows = timeline.rows();
    const auto start = timeline.window.value().start(rows);
    const bool isLive = !timeline.passage;
    const bool sends = isLive && !room->accessDenied;
    const TranscriptRows shown({.messages = {rows.begin() + qsizetype(start), rows.end()},
                                .confirmed = room->outbox.confirmed,
                                .pending = sends ? room->outbox.sends() : std::vector<Outgoing>(),
                                .older = start > 0 || timeline.history().cursor,
                                .typing = isLive && someoneTypes});
    MessageCollection collection;
    collection.ids = shown.ids;
    collection.messages = {rows.begin() + qsizetype(start), rows.end()};
    if (start > 0)
        collection.preceding = rows[start - 1];
    collection.pending = shown.pending;
    collection.account = room->accountID();
    collection.firstUnread = timeline.firstUnread;
    collection.highlighted = timeline.highlighted;
    collection.returnedPhoto = timeline.returnedPhoto;
    collection.selection = selection.chosen;
    collection.position = timeline.scrollPosition;
    collection.startsAtEnd = timeline.firstUnread.value().isEmpty() && room->chat.value().unreadCount == 0 &&
                             timeline.jumpTarget.value().isEmpty() &&
                             !chats->session.get<ReadingPositions>().at(positionKey());
    collection.followsEnd = isLive;
    collection.motion = timeline.motion;
    collection.heights = room->get<RowHeights>().heights;
    return collection;
}

VynComputer* ConversationViewModel::agentComputer() const {
    return room->isDirect() ? room->session.get<VynCreation>().knownComputer(room->id()) : nullptr;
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
    for (const auto& [user, end] : room->typing.people.value()) {
        const auto member = std::ranges::find(room->membership.members(), user, &ChatDetails::Member::userId);
        names +=
            member != room->membership.members().end() && member->user ? member->user->name() : tr("Someone");
    }
    return names;
}
