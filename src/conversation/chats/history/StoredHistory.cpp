#include "StoredHistory.h"

#include "ChatHistory.h"

#include <algorithm>

namespace {

constexpr int maxRows = 5000;

std::optional<qint64> startOf(const std::optional<QString>& cursor) {
    const auto number = cursor.value_or(QString()).toLongLong();
    return number > 0 ? std::optional(number) : std::nullopt;
}

} // namespace

StoredHistory::StoredHistory(Conversation& conversation)
    : ChatPart(conversation)
    , recent(RecentChats::of(conversation.session)) {
    if (recent)
        snapshot = SharedTask<Snapshot>(recent->history(conversation.id(), newestRows));
    connect(&conversation.history, &ChatHistory::outdated, this, [this](const QString& id, bool held) {
        if (held)
            save();
        else
            forget(id, false);
    });
    connect(&conversation, &Conversation::historyReset, this, [this] {
        snapshot = {};
        if (const auto cache = RecentChats::of(this->conversation.session))
            cache->remove(this->conversation.id());
    });
}

void StoredHistory::endRestoring() {
    restores = false;
    snapshot = {};
}

/// Returns the stored history on the first call, and nothing afterwards.
Task<StoredHistory::Snapshot> StoredHistory::takeSnapshot() {
    const auto reading = snapshot;
    if (!reading)
        co_return std::nullopt;
    auto read = co_await reading.value();
    // The snapshot may have been discarded while it was being read.
    if (snapshot != reading)
        co_return std::nullopt;
    snapshot = {};
    co_return read;
}

Task<> StoredHistory::restore() {
    auto cached = co_await takeSnapshot();
    if (cached && revision > 0) {
        // A message has changed since the history was read.
        const auto known = revision;
        const auto cache = RecentChats::of(conversation.session);
        cached = cache ? co_await cache->history(conversation.id(), newestRows) : std::nullopt;
        if (revision != known)
            co_return;
    }
    const auto& row = conversation.chat.value();
    if (!cached || !RecentChats::of(conversation.session) || conversation.accessDenied || !restores ||
        !conversation.history.loaded().messages.empty() ||
        (row.historyMembershipId && row.historyMembershipId != cached->history.membership))
        co_return;
    const auto cleared = row.historyClearedSeq.value_or(0);
    if (cached->history.cleared >= cleared)
        conversation.history.receipt = cached->receipt;
    else
        cached->history.apply(cached->history.clearPage(cleared), conversation.id(), true);
    conversation.history.set(std::move(cached->history));
}

Task<> StoredHistory::restoreOlder() {
    const auto& held = conversation.history.loaded();
    const auto start = startOf(held.cursor);
    const auto cache = RecentChats::of(conversation.session);
    if (!start || !cache)
        co_return;
    const auto known = std::pair(conversation.revision.value(), revision);
    const auto cached = co_await cache->history(conversation.id(), maxRows);
    checkCancelled();
    if (!cached || !conversation.session.isCurrent() || conversation.accessDenied ||
        known != std::pair(conversation.revision.value(), revision))
        co_return;

    const auto& [stored, receipt] = *cached;
    if (held.membership != stored.membership || held.cleared < stored.cleared ||
        startOf(held.cursor) != start || stored.messages.empty() ||
        stored.messages.back()->sequenceId < *start - 1)
        co_return;
    const auto end = std::ranges::find_if(
        stored.messages, [&](const SharedMessage& message) { return message->sequenceId >= *start; });
    if (end == stored.messages.begin())
        co_return;
    const HistoryPage page{.messages = {stored.messages.begin(), end},
                           .hasMore = stored.cursor.has_value(),
                           .cursor = stored.cursor,
                           .historyClearedSeq = stored.cleared,
                           .historyMembershipId = stored.membership};
    conversation.history.edit([&](History& history) { history.apply(page, conversation.id(), true); });
}

/// Cancels the previous write if it hasn't started yet, so that several changes in a row are written only
/// once.
void StoredHistory::save() {
    if (conversation.accessDenied)
        return;
    auto page = conversation.history.loaded().recent();
    const auto& receipt = conversation.history.receipt.value();
    if (receipt && std::ranges::any_of(page.messages, [&](const SharedMessage& message) {
            return message->messageId == receipt->messageId;
        }))
        page.receipt = receipt;
    if (pendingWrite)
        pendingWrite->cancel();
    pendingWrite.reset();
    if (const auto cache = RecentChats::of(conversation.session))
        pendingWrite = cache->storeHistory(std::move(page), conversation.id());
}

void StoredHistory::forget(const QString& message, bool edited) {
    ++revision;
    if (const auto cache = RecentChats::of(conversation.session))
        cache->forget(message, conversation.id(), edited);
}

#include "moc_StoredHistory.cpp"
