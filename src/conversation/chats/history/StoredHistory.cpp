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

StoredHistory::StoredHistory(Conversation& room)
    : ChatPart(room)
    , recent(RecentChats::of(room.session)) {
    if (recent)
        snapshot = SharedTask<Snapshot>(recent->history(room.id(), newestRows));
    connect(&room.history, &ChatHistory::outdated, this, [this](const QString& id, bool held) {
        if (held)
            save();
        else
            forget(id, false);
    });
    connect(&room, &Conversation::historyReset, this, [this] {
        snapshot = {};
        if (const auto cache = RecentChats::of(this->room.session))
            cache->remove(this->room.id());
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
        const auto cache = RecentChats::of(room.session);
        cached = cache ? co_await cache->history(room.id(), newestRows) : std::nullopt;
        if (revision != known)
            co_return;
    }
    const auto& row = room.chat.value();
    if (!cached || !RecentChats::of(room.session) || room.accessDenied || !restores ||
        !room.history.loaded().messages.empty() ||
        (row.historyMembershipId && row.historyMembershipId != cached->history.membership))
        co_return;
    const auto cleared = row.historyClearedSeq.value_or(0);
    if (cached->history.cleared >= cleared)
        room.history.receipt = cached->receipt;
    else
        cached->history.apply(cached->history.clearPage(cleared), room.id(), true);
    room.history.set(std::move(cached->history));
}

Task<> StoredHistory::restoreOlder() {
    const auto& held = room.history.loaded();
    const auto start = startOf(held.cursor);
    const auto cache = RecentChats::of(room.session);
    if (!start || !cache)
        co_return;
    const auto known = std::pair(room.revision.value(), revision);
    const auto cached = co_await cache->history(room.id(), maxRows);
    checkCancelled();
    if (!cached || !room.session.isCurrent() || room.accessDenied ||
        known != std::pair(room.revision.value(), revision))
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
    room.history.edit([&](History& history) { history.apply(page, room.id(), true); });
}

/// Cancels the previous write if it hasn't started yet, so that several changes in a row are written only
/// once.
void StoredHistory::save() {
    if (room.accessDenied)
        return;
    auto page = room.history.loaded().recent();
    const auto& receipt = room.history.receipt.value();
    if (receipt && std::ranges::any_of(page.messages, [&](const SharedMessage& message) {
            return message->messageId == receipt->messageId;
        }))
        page.receipt = receipt;
    if (pendingWrite)
        pendingWrite->cancel();
    pendingWrite.reset();
    if (const auto cache = RecentChats::of(room.session))
        pendingWrite = cache->storeHistory(std::move(page), room.id());
}

void StoredHistory::forget(const QString& message, bool edited) {
    ++revision;
    if (const auto cache = RecentChats::of(room.session))
        cache->forget(message, room.id(), edited);
}

#include "moc_StoredHistory.cpp"
