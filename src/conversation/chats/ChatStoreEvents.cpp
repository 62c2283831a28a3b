#include "ChatDeliveryQueue.h"
#include "ChatEvents.h"
#include "ChatHistory.h"
#include "ChatHistoryNotifier.h"
#include "ChatReadQueue.h"
#include "ChatStore.h"
#include "Clock.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageEvent.h"
#include "MessageReceipts.h"
#include "MessageReloads.h"
#include "Outbox.h"
#include "RecentChats.h"
#include "Typing.h"
#include "UnsentChats.h"

// Handles events of the realtime channel. Most events carry no content, and only cause a reload.

namespace {

bool needsRecovery(Conversation& chat) {
    return !chat.accessDenied && (chat.receipts.needsRefresh || chat.historySync.offline() ||
                                  !chat.get<MessageReloads>().interrupted().isEmpty());
}

} // namespace

void ChatStore::receive(const ChatEvent& event) {
    if (!session.token())
        return;
    const auto& type = event.type;
    if (type.startsWith(u"live_location.") || type == u"call.signal")
        return;
    if (event.conversation && event.historyClearedSeq.value_or(0) > 0)
        receiveClear(*event.conversation, *event.historyClearedSeq);
    if (type == u"artifact.updated" || type == u"agent.ask.updated")
        return;
    if (type == u"connected") {
        connected();
    } else if (type == u"disconnected") {
        for (const auto& [id, chat] : openConversations())
            chat->typing.clear();
    } else if (type == u"authenticationFailed") {
        // This request renews the token, or ends the session.
        scope.start(inbox.load({}));
    } else if (!chatChanged(event)) {
        scheduleRefresh(event);
    }
}

/// The main window reloads the inbox and its own chat itself.
void ChatStore::connected() {
    // Sending messages and read receipts doesn't wait until the inbox is loaded.
    deliveryQueue.resume();
    scope.start(readQueue.retry());
    checkDeliveryOnRefresh = true;
    const bool showsSelection = attached && !showingContacts;
    for (const auto& [id, chat] : windows.value())
        if (!showsSelection || chat != selection)
            scope.start(reloadWindow(chat));
    if (!attached)
        scope.start(inbox.load({}));
}

Task<> ChatStore::reloadWindow(std::shared_ptr<Conversation> chat) {
    scope.start(loadDetails(chat));
    co_await chat->historySync.load({.recheck = true});
    if (isOpen(*chat))
        co_await chat->receipts.updateReceipt();
}

/// Returns whether the event is completely handled. Otherwise, the chats have to be reloaded.
bool ChatStore::chatChanged(const ChatEvent& event) {
    if (!event.conversation)
        return event.type.startsWith(u"typing.");
    const auto& type = event.type;
    if (event.message && type == u"message.deleted")
        messageDeleted(*event.conversation, *event.message);
    else if (event.message && type == u"message.updated")
        messageUpdated(event);
    const auto retained = retainedConversation(*event.conversation);
    if (event.message && type.startsWith(u"reaction.")) {
        if (retained)
            scope.start(
                [retained, id = *event.message] { return retained->get<MessageReloads>().reload(id); });
        return true;
    }

    const auto chat = retained && isOpen(*retained) ? retained : nullptr;
    if (type.startsWith(u"typing.")) {
        if (chat && event.user)
            chat->typing.set(*event.user, type == u"typing.started", Clock::date());
        return true;
    }
    if (chat && type == u"message.read" && event.user != session.account.id) {
        chat->receipts.reloads.expect();
        scope.start([chat] { return chat->receipts.reloads.catchUp(); });
        return true;
    }
    // This program has reported it, and has already updated the row.
    if (chat && type == u"message.read" && event.message == chat->receipts.lastRead)
        return true;
    if (chat && (type.startsWith(u"member.") || type == u"conversation.updated"))
        chat->membership.reloads.expect();
    return false;
}

void ChatStore::messageDeleted(const QString& conversation, const QString& message) {
    if (const auto row = inbox.row(conversation); row && row->lastMessageId == message)
        Q_EMIT inbox.notificationsObsolete(conversation);
    if (const auto chat = retainedConversation(conversation)) {
        chat->history.remove(message);
    } else {
        if (const auto recent = RecentChats::of(session))
            recent->forget(message, conversation, false);
        Q_EMIT session.get<ChatHistoryNotifier>().messageRemoved(conversation, message);
    }
}

void ChatStore::messageUpdated(const ChatEvent& event) {
    const auto conversation = *event.conversation;
    const auto message = *event.message;
    const auto chat = retainedConversation(conversation);
    const auto recall = event.contentType() == u"recalled" ? messageIn(event) : std::nullopt;
    if (!chat) {
        if (const auto recent = RecentChats::of(session))
            recent->forget(message, conversation, !recall);
        if (recall)
            Q_EMIT session.get<ChatHistoryNotifier>().messageRemoved(conversation, message);
    } else if (recall && recall->conversationId == conversation && recall->messageId == message) {
        chat->history.receiveRecall(*recall);
    } else {
        chat->get<MessageReloads>().messageEdited(message);
    }
}

/// Reloads once for several events in a row.
void ChatStore::scheduleRefresh(const ChatEvent& event) {
    inbox.reloads.expect();
    if (event.type != u"message.read")
        for (const auto& [id, chat] : openConversations())
            if (event.conversation.value_or(id) == id) {
                chat->historySync.reloads.expect();
                chat->receipts.reloads.expect();
            }
    if (!std::exchange(refreshIsDue, true))
        scope.start(refreshAfterEvents());
}

Task<> ChatStore::refreshAfterEvents() {
    co_await sleepFor(100ms);
    refreshIsDue = false;
    for (const auto& [id, chat] : openConversations()) {
        scope.start([chat = chat] { return chat->membership.reloads.catchUp(); });
        scope.start(catchUp(chat));
    }
    // Messages that are visible are reported as read first. Otherwise, the inbox would have to be loaded
    // twice.
    co_await sleepFor(50ms);
    co_await inbox.reloads.catchUp();
}

Task<> ChatStore::catchUp(std::shared_ptr<Conversation> chat) {
    co_await chat->historySync.reloads.catchUp();
    co_await chat->receipts.reloads.catchUp();
}

void ChatStore::receiveClear(const QString& conversation, qint64 through) {
    const auto chat = retainedConversation(conversation);
    const auto row = inbox.row(conversation);
    const bool isNews = through > (row ? row->historyClearedSeq.value_or(0) : 0);
    if (!isNews && (!chat || chat->history.loaded().cleared >= through))
        return;
    forgetRecent(conversation);
    const auto* const held = chat ? &chat->history.loaded() : nullptr;
    if (held && held->cleared < through && (!chat->historySync.initial() || !held->messages.empty()))
        chat->historySync.applyClear(held->clearPage(through));
    else
        Q_EMIT session.get<ChatHistoryNotifier>().historyReset(conversation, Conversation::Reset::cleared);
    clearRow(conversation, through, chat.get());
    if (const auto recent = RecentChats::of(session); recent && !chat && !row)
        recent->remove(conversation);
}

void ChatStore::historyCleared(const Conversation& chat) {
    clearRow(chat.id(), chat.history.loaded().cleared, &chat);
}

void ChatStore::clearRow(const QString& conversation, qint64 through, const Conversation* chat) {
    inbox.noteLocalChange();
    readQueue.cancel(conversation);
    inbox.change(conversation, [&](Chat& row) {
        row.historyClearedSeq = std::max(row.historyClearedSeq.value_or(0), through);
        const auto last = row.lastMessageSequenceId ? row.lastMessageSequenceId : row.latestSequenceId;
        const bool isHeld = chat && row.lastMessageId && chat->history.loaded().message(*row.lastMessageId);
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
}

// Retries what has failed during an outage.

void ChatStore::scheduleRecovery() {
    if (!ended)
        refreshRetry.schedule([this] { return recover(); });
}

/// Sends the unsent messages of earlier runs, without opening their chats.
Task<> ChatStore::checkLeftovers() {
    if (!leftovers) {
        std::vector<std::shared_ptr<Conversation>> found;
        try {
            for (const auto& row : co_await UnsentChats::queued(session))
                found.push_back(conversation(row));
        } catch (const std::exception&) {
            // Try again after the next load of the inbox.
            checkDeliveryOnRefresh = true;
            co_return;
        }
        leftovers = std::move(found);
    }
    for (const auto& chat : std::vector(*leftovers))
        if (chat->outbox.needsCheck)
            co_await deliveryQueue.check(chat);
    std::erase_if(*leftovers, [](const auto& chat) { return !chat->outbox.needsCheck; });
}

/// Returns whether something is still pending.
Task<bool> ChatStore::recover() {
    if (!session.token())
        co_return false;
    checkDeliveryOnRefresh |= inbox.needsRows();
    co_await inbox.recover();
    co_await readQueue.retry();
    for (const auto& [id, chat] : openConversations())
        if (needsRecovery(*chat))
            co_await recover(chat);

    bool isPending = inbox.needsRecovery() || readQueue.needsRecovery();
    for (const auto& [id, chat] : openConversations())
        isPending |= needsRecovery(*chat) || chat->historySync.isReviewing();
    co_return isPending;
}

Task<> ChatStore::recover(std::shared_ptr<Conversation> chat) {
    if (!isOpen(*chat))
        co_return;
    if (chat->historySync.offline()) {
        co_await chat->historySync.recover();
        if (!chat->historySync.offline() && isOpen(*chat))
            co_await chat->receipts.updateReceipt();
    } else if (chat->receipts.needsRefresh) {
        co_await chat->receipts.updateReceipt();
    }
    auto& messages = chat->get<MessageReloads>();
    for (const auto& message : QSet(messages.interrupted())) {
        if (!isOpen(*chat))
            co_return;
        if (messages.interrupted().contains(message))
            co_await messages.reload(message);
    }
}
