/*
 * Each pass repairs the inbox or else the badge, then the open chats one after another, and tells
 * whether anything is left. It acts on flags and reads them again at the end, so work that failed
 * or arrived during the pass still counts as pending.
 */
#include "ChatStore.h"

// What an outage has cut off is done again, until all of it has been done.

namespace {

bool needsRecovery(const Conversation& chat) {
    const auto& sync = chat.historySync;
    return !chat.accessDenied &&
           (chat.receipts.needsRefresh || sync.needsRecovery || !sync.interruptedMessages.isEmpty());
}

} // namespace

void ChatStore::scheduleRecovery() {
    if (!stopped)
        refreshRetry.schedule([this] { return recover(); });
}

/// True while something is still pending.
Task<bool> ChatStore::recover() {
    if (!session.token())
        co_return false;
    if (needsInboxRecovery && !loading) {
        checkDeliveryOnRefresh = true;
        co_await load({});
    } else if (needsBadgeRecovery) {
        co_await updateBadge();
    }
    // The map is a copy that owns its chats, so windows may open or close during an await without
    // upsetting the loop.
    for (const auto& [id, chat] : openRooms())
        if (needsRecovery(*chat))
            co_await recover(chat);

    bool isPending = needsInboxRecovery || needsBadgeRecovery;
    for (const auto& [id, chat] : openRooms())
        isPending |= needsRecovery(*chat) || chat->historySync.review.isRunning();
    co_return isPending;
}

Task<> ChatStore::recover(std::shared_ptr<Conversation> chat) {
    if (!isOpen(*chat))
        co_return;
    if (chat->historySync.needsRecovery) {
        co_await chat->load({.recheck = true});
        // The chat may have been closed while its history was loading.
        if (!chat->offline && isOpen(*chat))
            co_await chat->updateReceipt();
    } else if (chat->receipts.needsRefresh) {
        co_await chat->updateReceipt();
    }
    // Iterates over a copy, since the set can change during an await; contains() then skips
    // messages that were settled meanwhile.
    for (const auto& message : QSet(chat->historySync.interruptedMessages)) {
        if (!isOpen(*chat))
            co_return;
        if (chat->historySync.interruptedMessages.contains(message))
            co_await chat->refreshMessage(message);
    }
}
