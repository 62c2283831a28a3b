#include "ConversationViewModel.h"
#include "TranscriptRows.h"

#include <QLocale>
#include <algorithm>

// What the screen shows of its chat.

void ConversationViewModel::showMessages() {
    collection.setBinding([this] { return messages(); });
    group.setBinding([this] { return room->chat.value().type == u"group"; });
    appearance.setBinding([this] { return room->session.appearance(); });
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
        return timeline.passage ? timeline.passage->loading.value() : room->loading.value();
    });
}

void ConversationViewModel::showState() {
    const auto hasNothing = [this] { return room->history().messages.empty() && room->outbox().empty(); };
    loadingFirst.setBinding([this, hasNothing] { return room->initial && room->loading && hasNothing(); });
    restriction.setBinding([this] { return room->postingRestriction().value_or(QString()); });
    empty.setBinding([this, hasNothing] {
        return !room->initial && hasNothing() && !room->history().cursor && room->typing.value().empty() &&
               room->historyError.value().isEmpty() && restriction.value().isEmpty();
    });
    unreadCount.setBinding([this] { return int(room->chat.value().unreadCount); });
    jumping.setBinding(
        [this] { return !timeline.jumpTarget.value().isEmpty() && timeline.highlighted.value().isEmpty(); });
    failure.setBinding([this]() -> QString {
        if (timeline.restoreFailed)
            return tr("Couldn’t restore your place.");
        if (timeline.passage && !timeline.passage->error.value().isEmpty())
            return timeline.passage->error;
        return room->historyError;
    });
    actionError.setBinding([this]() -> QString {
        return timeline.jumpError.value().isEmpty() ? room->actionError : timeline.jumpError;
    });
}

MessageCollection ConversationViewModel::messages() const {
    const auto& rows = timeline.rows();
    const auto start = timeline.window.value().start(rows);
    const bool isLive = !timeline.passage;
    const bool sends = isLive && !room->accessDenied;
    const TranscriptRows shown({.messages = {rows.begin() + qsizetype(start), rows.end()},
                                .confirmed = room->confirmedSends,
                                .pending = sends ? room->outbox() : std::vector<Outgoing>(),
                                .older = start > 0 || timeline.history().cursor,
                                .typing = isLive && !room->typing.value().empty()});
    MessageCollection collection;
    collection.ids = shown.ids;
    collection.messages = {rows.begin() + qsizetype(start), rows.end()};
    if (start > 0)
        collection.preceding = rows[start - 1];
    collection.pending = shown.pending;
    collection.account = room->accountID();
    collection.firstUnread = timeline.firstUnread;
    collection.highlighted = timeline.highlighted;
    collection.position = timeline.scrollPosition;
    collection.startsAtEnd = timeline.firstUnread.value().isEmpty() && room->chat.value().unreadCount == 0 &&
                             timeline.jumpTarget.value().isEmpty() &&
                             !chats->readingPositions.at(positionKey());
    collection.followsEnd = isLive;
    collection.motion = timeline.motion;
    collection.heights = room->rowHeights;
    return collection;
}

QStringList ConversationViewModel::whoIsTyping() const {
    if (!group)
        return {};
    QStringList names;
    for (const auto& [user, end] : room->typing.value()) {
        const auto member = std::ranges::find(room->members(), user, &ChatDetails::Member::userId);
        names += member != room->members().end() && member->user ? member->user->name() : tr("Someone");
    }
    return names;
}
