#include "ChatReadState.h"

#include "APIRequest.h"
#include "ChatHistory.h"
#include "Inbox.h"
#include "LostReply.h"
#include "MessageReceipts.h"
#include "StartAndWait.h"

ChatReadState::ChatReadState(Session session)
    : SessionPart(std::move(session))
    , inbox(this->session.get<Inbox>())
    , reads(this->session.get<ChatReadQueue>()) {
    connect(&inbox, &Inbox::rowsLoaded, this,
            [this](const Inbox::Loaded& change) { resume(inbox.chats, change.complete, false); });
}

void ChatReadState::acknowledge(const std::shared_ptr<Conversation>& chat, ChatReadReason reason) {
    if (!session.token() || chat->accessDenied)
        return;
    const auto& messages = chat->history.loaded().messages;
    if (reason != ChatReadReason::open && !messages.empty()) {
        const auto newest = messages.back()->messageId;
        if (newest != chat->receipts.lastRead && !reads.contains(chat->id(), newest)) {
            chat->receipts.lastRead = newest;
            markRead({.chat = chat->id(),
                      .message = newest,
                      .conversation = chat,
                      .opened = true,
                      .opening = reason == ChatReadReason::openAndRead});
            return;
        }
    }
    if (reason != ChatReadReason::read)
        scope.start(openReceipt(chat->id()));
}

Task<> ChatReadState::openReceipt(QString chat) const {
    try {
        co_await session.perform(
            APIRequest("/conversations/" + pathSegment(chat) + "/open", HTTPMethod::post));
    } catch (const std::exception&) {
        // This report isn't important enough to be repeated.
    }
}

void ChatReadState::markRead(const Reading& reading) {
    const auto conversation = reading.conversation.lock();
    auto known = inbox.row(reading.chat);
    if (!known)
        known =
            reading.snapshot || !conversation ? reading.snapshot : std::optional(conversation->chat.value());
    const auto last = known ? known->lastMessageId : std::nullopt;

    // If this isn't the last message, newer ones stay unread.
    std::optional<Unread> before;
    if (last == reading.message || (reading.opened && !last))
        before = Unread{.count = known ? known->unreadCount : 0, .last = last};
    const bool isNew = reads.submit({.chat = reading.chat,
                                     .message = reading.message,
                                     .conversation = conversation,
                                     .opening = reading.opening,
                                     .row = reading.fromAlert ? reading.snapshot : known,
                                     .finish = [this, reading, before](ChatReadQueue::Outcome outcome) {
                                         return readEnded(reading, before, outcome);
                                     }});
    if (!isNew || !before)
        return;
    setUnread(reading.chat, {.count = 0, .last = last});
    Q_EMIT inbox.notificationsObsolete(reading.chat);
}

/// Does nothing if the row has a newer last message.
void ChatReadState::setUnread(const QString& id, const Unread& unread) {
    inbox.change(id, [&](Chat& row) {
        if (row.lastMessageId == unread.last)
            row.unreadCount = unread.count;
    });
}

Task<> ChatReadState::readEnded(Reading reading, std::optional<Unread> before,
                                ChatReadQueue::Outcome outcome) {
    const auto conversation = reading.conversation.lock();
    if (outcome.confirmed) {
        Q_EMIT readConfirmed(reading.chat, reading.message);
        // The load applies this report to its rows, and then updates the badge.
        if (inbox.loading)
            co_return;
        const auto known = inbox.row(reading.chat);
        auto last = known ? known->lastMessageId : std::nullopt;
        if (!last && conversation)
            last = conversation->chat.value().lastMessageId;
        if (before && last == before->last && !reading.fromAlert)
            co_await inbox.updateBadge();
        else
            co_await inbox.load({});
        co_return;
    }
    if (!reading.opened)
        inbox.error = tr("Couldn’t mark the message as read.");
    if (conversation && conversation->receipts.lastRead == reading.message)
        conversation->receipts.lastRead = QString();
    if (outcome.latestCount)
        setUnread(reading.chat, {.count = *outcome.latestCount, .last = reading.message});
    else if (before)
        setUnread(reading.chat, *before);
}

void ChatReadState::resume(const QList<Chat>& rows, bool complete, bool filtered) {
    reads.resume(rows, complete, filtered, [this](const Chat& row, const QString& message) {
        markRead({.chat = row.conversationId, .message = message, .snapshot = row});
    });
}

void ChatReadState::clearUnread(const Chat& chat) {
    inbox.marks.mark(chat.conversationId, false);
    if (chat.unreadCount < 1)
        return;
    if (chat.lastMessageId)
        markRead({.chat = chat.conversationId, .message = *chat.lastMessageId, .snapshot = chat});
    else
        scope.start(inbox.load({}));
}

Task<> ChatReadState::markAllAsRead() {
    if (!inbox.marks.clearingUnread() && session.token())
        co_await startAndWait(scope, [this] { return readAll(); });
}

Task<> ChatReadState::readAll() {
    inbox.noteLocalChange();
    inbox.marks.beginReadAll();
    Q_EMIT clearing();
    std::exception_ptr failure;
    try {
        co_await changeAndVerify(
            [this] { return session.perform(APIRequest("/user-conversations/read-all", HTTPMethod::post)); },
            [this]() -> Task<bool> {
                co_await inbox.updateBadge();
                co_return inbox.unreadCount == 0;
            });
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (!session.token())
        co_return;
    inbox.marks.finishReadAll(!failure);
    Q_EMIT cleared(!failure);
    if (failure) {
        scope.start(inbox.load({}));
        std::rethrow_exception(failure);
    }

    reads.didClearAllCounts();
    inbox.clearBadge();
    QStringList read;
    auto rows = inbox.chats.value();
    for (auto& row : rows)
        if (std::exchange(row.unreadCount, 0) > 0)
            read.append(row.conversationId);
    inbox.set(std::move(rows));
    for (const auto& id : read) {
        Q_EMIT inbox.rowChanged(id, [](Chat& row) { row.unreadCount = 0; });
        Q_EMIT inbox.notificationsObsolete(id);
    }
    co_await inbox.load({});
}

void ChatReadState::readFromAlert(const QString& message, const Chat& row) {
    inbox.marks.mark(row.conversationId, false);
    markRead({.chat = row.conversationId, .message = message, .fromAlert = true, .snapshot = row});
}

#include "moc_ChatReadState.cpp"
