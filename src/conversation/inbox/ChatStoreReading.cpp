#include "APIRequest.h"
#include "ChatStore.h"

// What the user has seen counts as read at once; the service hears of it through the read queue.

void ChatStore::acknowledge(const std::shared_ptr<Conversation>& chat, ChatReadReason reason) {
    if (!isOpen(*chat) || !session.token() || chat->accessDenied)
        return;
    const auto& messages = chat->history().messages;
    if (reason != ChatReadReason::open && !messages.empty()) {
        const auto newest = messages.back()->messageId;
        if (newest != chat->lastRead && !reads.contains(chat->id(), newest)) {
            chat->lastRead = newest;
            markRead({.chat = chat->id(),
                      .message = newest,
                      .opened = true,
                      .opening = reason == ChatReadReason::openAndRead});
            return;
        }
    }
    if (reason != ChatReadReason::read)
        scope.start(openReceipt(chat->id()));
}

Task<> ChatStore::openReceipt(QString chat) const {
    try {
        co_await session.perform(
            APIRequest("/conversations/" + pathSegment(chat) + "/open", HTTPMethod::post));
    } catch (const std::exception&) {
        // It tells the service nothing that matters later.
    }
}

void ChatStore::markRead(const Reading& reading) {
    const auto room = retainedRoom(reading.chat);
    auto known = row(reading.chat);
    if (!known)
        known = reading.snapshot || !room ? reading.snapshot : std::optional(room->chat.value());
    const auto last = known ? known->lastMessageId : std::nullopt;

    // What came after an older message stays unread.
    std::optional<Unread> before;
    if (last == reading.message || (reading.opened && !last))
        before = Unread{.count = known ? known->unreadCount : 0, .last = last};
    const bool isNew = reads.submit({.chat = reading.chat,
                                     .message = reading.message,
                                     .room = room,
                                     .opening = reading.opening,
                                     .row = reading.fromAlert ? reading.snapshot : known,
                                     .finish = [this, reading, before](ChatReadQueue::Outcome outcome) {
                                         return readEnded(reading, before, outcome);
                                     }});
    if (!isNew || !before)
        return;
    setUnread(reading.chat, {.count = 0, .last = last});
    Q_EMIT settled(reading.chat);
}

/// Changes nothing when the row has another last message by now.
void ChatStore::setUnread(const QString& id, const Unread& unread) {
    changeChat(id, [&](Chat& row) {
        if (row.lastMessageId == unread.last)
            row.unreadCount = unread.count;
    });
}

Task<> ChatStore::readEnded(Reading reading, std::optional<Unread> before, ChatReadQueue::Outcome outcome) {
    ++inboxRevision;
    const auto room = retainedRoom(reading.chat);
    if (outcome.confirmed) {
        Q_EMIT readConfirmed(reading.chat, reading.message);
        const auto known = row(reading.chat);
        auto last = known ? known->lastMessageId : std::nullopt;
        if (!last && room)
            last = room->chat.value().lastMessageId;
        if (before && last == before->last && !reading.fromAlert)
            co_await updateBadge();
        else
            co_await load({});
        co_return;
    }
    if (!reading.opened)
        error = tr("Couldn’t mark the message as read.");
    if (room && room->lastRead == reading.message)
        room->lastRead = QString();
    if (outcome.latestCount)
        setUnread(reading.chat, {.count = *outcome.latestCount, .last = reading.message});
    else if (before)
        setUnread(reading.chat, *before);
}

void ChatStore::resumeReads(std::vector<Chat> rows, bool complete, bool filtered) {
    reads.resume(rows, complete, filtered, [this](const Chat& row, const QString& message) {
        markRead({.chat = row.conversationId, .message = message, .snapshot = row});
    });
}

void ChatStore::clearUnread(const Chat& chat) {
    marks.mark(chat.conversationId, false);
    if (chat.unreadCount < 1)
        return;
    if (chat.lastMessageId)
        markRead({.chat = chat.conversationId, .message = *chat.lastMessageId, .snapshot = chat});
    else
        scope.start(load({}));
}

Task<> ChatStore::markAllAsRead() {
    if (!marks.clearingUnread() && session.token())
        co_await own(readAll());
}

Task<> ChatStore::readAll() {
    ++inboxRevision;
    focus.beginReadAll();
    std::exception_ptr failure;
    try {
        co_await session.perform(APIRequest("/user-conversations/read-all", HTTPMethod::post));
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (!session.token())
        co_return;
    focus.finishReadAll(!failure);
    if (failure) {
        scope.start(load({}));
        std::rethrow_exception(failure);
    }

    reads.didClearAllCounts();
    ++badgeRevision;
    unreadCount = 0;
    QStringList read;
    auto rows = chats.value();
    for (auto& row : rows)
        if (std::exchange(row.unreadCount, 0) > 0)
            read.append(row.conversationId);
    setChats(std::move(rows));
    for (const auto& [id, chat] : openRooms()) {
        auto changed = chat->chat.value();
        changed.unreadCount = 0;
        chat->chat = changed;
    }
    for (const auto& id : read)
        Q_EMIT settled(id);
    co_await load({});
}

void ChatStore::confirmMute(bool muted, const QString& id) {
    ++inboxRevision;
    if (muted)
        Q_EMIT settled(id);
    changeChat(id, [&](Chat& row) { row.muteNotifications = muted; });
}
