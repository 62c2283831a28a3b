#include "AskReplyLinks.h"
#include "ChatMessage.h"
#include "ChatStore.h"
#include "Clock.h"
#include "VynReplyRetries.h"

// What the realtime events change. They seldom carry what is shown: most only tell that something has to be
// loaded again.

void ChatStore::receive(const ChatEvent& event) {
    if (!session.token())
        return;
    Q_EMIT received(event);
    const auto& type = event.type;
    const bool connects = type == u"connected";
    if (type.startsWith(u"live_location.") || type == u"call.signal")
        return;
    tickles.record(event, session.account.id);
    if (event.room && event.historyClearedSeq.value_or(0) > 0)
        receiveClear(*event.room, *event.historyClearedSeq);
    if (type == u"artifact.updated")
        return;
    if (connects || type == u"notification.created" || type == u"inbox.updated" ||
        type == u"agent.ask.updated")
        noticeRevision = noticeRevision + 1;
    if (connects || type == u"agent.ask.updated" || event.approvalChanged)
        approvalRevision = approvalRevision + 1;
    if (connects || type == u"group_invitation.updated")
        invitationRevision = invitationRevision + 1;

    if (type == u"agent.ask.updated")
        return;
    if (connects) {
        connected();
    } else if (type == u"disconnected") {
        for (const auto& [id, chat] : openRooms())
            chat->clearTyping();
    } else if (type == u"authenticationFailed") {
        // Its request renews the token, or ends the session.
        scope.start(load({}));
    } else if (!chatChanged(event)) {
        scheduleRefresh(event);
    }
}

/// The main window reloads the inbox and its chat itself.
void ChatStore::connected() {
    for (const auto& [id, chat] : openRooms())
        chat->pinRevision = chat->pinRevision + 1;
    const bool showsSelection = attached && !showingContacts;
    for (const auto& [id, chat] : windows.value())
        if (!showsSelection || chat != selection)
            scope.start(reloadWindow(chat));
    if (!attached)
        scope.start(load({}));
}

Task<> ChatStore::reloadWindow(std::shared_ptr<Conversation> chat) {
    scope.start(loadDetails(chat));
    co_await chat->load({.recheck = true});
    if (isOpen(*chat))
        co_await chat->updateReceipt();
}

/// True when that is all there is to do.
bool ChatStore::chatChanged(const ChatEvent& event) {
    if (!event.room)
        return event.type.startsWith(u"typing.");
    const auto& type = event.type;
    if (event.message && type == u"message.deleted")
        messageDeleted(*event.room, *event.message);
    else if (event.message && type == u"message.updated")
        messageUpdated(event);
    const auto retained = retainedRoom(*event.room);
    if (event.message && type.startsWith(u"reaction.")) {
        if (retained)
            scope.start([retained, id = *event.message] { return retained->refreshMessage(id); });
        return true;
    }

    const auto chat = retained && isOpen(*retained) ? retained : nullptr;
    if (type.startsWith(u"typing.")) {
        if (chat && event.user)
            chat->setTyping(*event.user, type == u"typing.started", Clock::date());
        return true;
    }
    if (chat && type == u"message.read" && event.user != session.account.id) {
        scope.start([chat] { return chat->updateReceipt(); });
        return true;
    }
    if (chat && (type.startsWith(u"member.") || type == u"conversation.updated"))
        scope.start(loadDetails(chat));
    return false;
}

void ChatStore::messageDeleted(const QString& room, const QString& message) {
    session.vynRetries->removeMessage(message, room);
    if (const auto inbox = row(room); inbox && inbox->lastMessageId == message)
        Q_EMIT settled(room);
    if (const auto chat = retainedRoom(room)) {
        chat->remove(message);
    } else {
        if (auto* const links = session.replyLinks())
            links->removePrompt(message, room);
        if (const auto recent = session.recent())
            recent->forget(message, room, false);
    }
    searchRevision = searchRevision + 1;
}

void ChatStore::messageUpdated(const ChatEvent& event) {
    const auto room = *event.room;
    const auto message = *event.message;
    const auto chat = retainedRoom(room);
    if (!chat) {
        if (event.recall) {
            session.vynRetries->removeMessage(message, room);
            if (auto* const links = session.replyLinks())
                links->removePrompt(message, room);
        }
        if (const auto recent = session.recent())
            recent->forget(message, room, !event.recall);
    } else if (event.recall && event.recall->conversationId == room && event.recall->messageId == message) {
        chat->receiveRecall(*event.recall);
    } else {
        chat->pinRevision = chat->pinRevision + 1;
        if (!chat->history().message(message))
            chat->invalidateCachedMessage(message, true);
        scope.start([chat, message] { return chat->refreshMessage(message); });
    }
    searchRevision = searchRevision + 1;
}

/// A burst of events makes one reload.
void ChatStore::scheduleRefresh(const ChatEvent& event) {
    if (event.type != u"message.read") {
        if (event.room)
            pendingRooms.insert(*event.room);
        else
            for (const auto& [id, chat] : openRooms())
                pendingRooms.insert(id);
    }
    if (!std::exchange(refreshIsScheduled, true))
        scope.start(refreshAfterEvents());
}

Task<> ChatStore::refreshAfterEvents() {
    co_await sleepFor(150ms);
    const auto changed = std::exchange(pendingRooms, {});
    refreshIsScheduled = false;
    co_await load({});
    for (const auto& id : changed) {
        const auto chat = retainedRoom(id);
        if (!chat || !isOpen(*chat))
            continue;
        co_await chat->load({.recheck = chat->offline});
        co_await chat->updateReceipt();
    }
}

void ChatStore::receiveClear(const QString& room, qint64 through) {
    const auto chat = retainedRoom(room);
    const auto inbox = row(room);
    const bool isNews = through > (inbox ? inbox->historyClearedSeq.value_or(0) : 0);
    if (!isNews && (!chat || chat->history().cleared >= through))
        return;
    session.vynRetries->clear(room);
    forgetRecent(room);
    if (chat && chat->history().cleared < through && (!chat->initial || !chat->history().messages.empty()))
        chat->applyClear(chat->history().clearPage(through));
    clearRow(room, through, chat.get());
    if (const auto recent = session.recent(); recent && !chat && !inbox)
        recent->remove(room);
}

void ChatStore::historyCleared(const Conversation& chat) {
    clearRow(chat.id(), chat.history().cleared, &chat);
}

void ChatStore::clearRow(const QString& room, qint64 through, const Conversation* chat) {
    ++inboxRevision;
    searchRevision = searchRevision + 1;
    reads.cancel(room);
    changeChat(room, [&](Chat& row) {
        row.historyClearedSeq = std::max(row.historyClearedSeq.value_or(0), through);
        const auto last = row.lastMessageSequenceId ? row.lastMessageSequenceId : row.latestSequenceId;
        const bool isHeld = chat && row.lastMessageId && chat->history().message(*row.lastMessageId);
        if (isHeld || (last && *last > through))
            return;
        row.lastMessagePreview.reset();
        row.lastMessageAt.reset();
        row.lastMessageId.reset();
        row.unreadAfterSeq.reset();
        row.lastMessagePreviewId.reset();
        row.lastMessageSenderRole.reset();
        row.lastMessageSenderDisplayName.reset();
        row.lastMessageSenderId.reset();
        row.unreadCount = 0;
    });
    Q_EMIT cleared(room);
}

Task<> ChatStore::loadDetails(std::shared_ptr<Conversation> chat) {
    const auto revision = inboxRevision;
    const bool isFresh = co_await chat->loadDetails(false);
    if (!isFresh || inboxRevision != revision)
        co_return;
    const auto& known = chat->details.value();
    const auto* const own = known ? known->member(session.account.id) : nullptr;
    if (own && own->muteNotifications && own->muteNotifications != chat->chat.value().muteNotifications)
        confirmMute(*own->muteNotifications, chat->id());
}
