#include "APIRequest.h"
#include "ChatStore.h"

#include <QScopeGuard>
#include <algorithm>

// The rows of the inbox, page by page from the service.

namespace {

std::vector<Chat> withoutRepeats(std::vector<Chat> rows) {
    QSet<QString> seen;
    std::erase_if(rows, [&](const Chat& row) {
        const bool isRepeat = seen.contains(row.conversationId);
        seen.insert(row.conversationId);
        return isRepeat;
    });
    return rows;
}

struct UnreadCount {
    int unreadCount = 0;
};
BOOST_DESCRIBE_STRUCT(UnreadCount, (), (unreadCount))

} // namespace

Task<> ChatStore::load(Load options) {
    co_await restored;
    if (stopped || marks.clearingUnread())
        co_return;
    if (loading) {
        again |= !options.older;
        co_return;
    }
    loading = true;
    co_await own(loadInbox(pages + options.older, !options.older));
}

/// `refreshing`: not only for the sake of an older page.
Task<> ChatStore::loadInbox(int wanted, bool refreshing) {
    const auto done = qScopeGuard([this] { loading = false; });
    bool isOld = false;
    do {
        again = false;
        const auto revision = inboxRevision;
        try {
            auto inbox = co_await fetchInbox(wanted);
            checkCancelled();
            // A read-all loads the inbox at its end.
            if (marks.clearingUnread() || !session.token())
                co_return;
            isOld = inboxRevision != revision;
            if (!isOld)
                accept(std::move(inbox), wanted);
        } catch (const std::exception& failure) {
            if (!session.token())
                co_return;
            isOld = false;
            fail(failure, refreshing);
        }
        refreshing |= again;
    } while (isOld || again);
}

Task<ChatStore::Inbox> ChatStore::fetchInbox(int wanted) const {
    Inbox inbox;
    std::optional<QString> cursor;
    for (int page = 0; page == 0 || (page < wanted && cursor); ++page) {
        auto fetched = co_await session.read<InboxPage>(APIRequest::inbox(cursor));
        std::ranges::move(fetched.items, std::back_inserter(inbox.rows));
        cursor = fetched.hasMore ? fetched.cursor : std::nullopt;
    }
    inbox.more = cursor.has_value();
    co_return inbox;
}

void ChatStore::accept(Inbox inbox, int wanted) {
    // A chat that moves up while the pages are fetched is on none of them. Its event brings the next load.
    const bool mayMiss = wanted > 1 && (refreshIsScheduled || again);
    if (mayMiss)
        std::ranges::copy(chats.value(), std::back_inserter(inbox.rows));
    const bool isComplete = !inbox.more && !mayMiss;

    auto rows = Chat::ordered(withoutRepeats(std::move(inbox.rows)));
    for (auto& row : rows)
        row = reads.applyingPendingRead(tickles.applying(std::move(row)));
    hidden.refresh(rows);

    const InboxChange change{.previous = chats.value(),
                             .viewing = viewedRoom(),
                             .initial = !hasInbox,
                             .paging = pages < wanted,
                             .complete = isComplete};
    setChats(rows);
    for (const auto& [id, chat] : openRooms())
        if (const auto fresh = row(id); fresh && *fresh != chat->chat.value())
            chat->updateFromInbox(*fresh);
    hasInbox = true;
    more = inbox.more;
    pages = wanted;
    needsInboxRecovery = false;
    offline = false;
    error = QString();
    Q_EMIT inboxChanged(change);

    badgeRefresh.reset();
    badgeRefresh = scope.start(updateBadge());
    resumeReads(rows, isComplete, false);
    if (std::exchange(checkDeliveryOnRefresh, false))
        deliveryQueue.resume();
}

void ChatStore::fail(const std::exception& failure, bool refreshing) {
    offline = retryableDelivery(failure);
    error = offline ? tr("Offline. Showing recent chats.") : describe(failure);
    if (!refreshing)
        return;
    needsInboxRecovery = offline;
    if (offline)
        scheduleRecovery();
}

Task<> ChatStore::refresh(Refresh options) {
    checkDeliveryOnRefresh = true;
    co_await load({});
    const auto chat = selection;
    if (!options.history || !chat)
        co_return;
    co_await chat->load({.recheck = options.recheck || chat->offline});
    co_await chat->updateReceipt();
}

Task<> ChatStore::updateBadge() {
    if (!session.token())
        co_return;
    const auto revision = ++badgeRevision;
    needsBadgeRecovery = false;
    try {
        const auto count = co_await session.read<UnreadCount>(
            APIRequest("/user-conversations/unread-count", HTTPMethod::get));
        if (badgeRevision == revision && session.token())
            unreadCount = count.unreadCount;
    } catch (const std::exception& failure) {
        if (badgeRevision != revision || !session.token() || !retryableDelivery(failure))
            co_return;
        needsBadgeRecovery = true;
        scheduleRecovery();
    }
}
