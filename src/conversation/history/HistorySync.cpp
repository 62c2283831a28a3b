#include "HistorySync.h"

#include <algorithm>

HistorySync::HistorySync(std::shared_ptr<RecentChats> recent, const QString& room)
    : recent(std::move(recent)) {
    if (this->recent)
        snapshot = SharedTask<Snapshot>(this->recent->history(room, newestRows));
}

Task<HistorySync::Snapshot> HistorySync::takeSnapshot() {
    const auto reading = snapshot;
    if (!reading)
        co_return std::nullopt;
    auto read = co_await reading.value();
    // It may have been discarded while it was read.
    if (snapshot != reading)
        co_return std::nullopt;
    snapshot = {};
    co_return read;
}

bool HistorySync::hasSeveralReaders() const {
    return std::ranges::count_if(readers, [](const auto& reader) { return !reader.expired(); }) > 1;
}

void HistorySync::save(HistoryPage page, const std::shared_ptr<RecentChats>& cache, const QString& room) {
    if (pendingWrite)
        pendingWrite->cancel();
    pendingWrite.reset();
    if (cache)
        pendingWrite = cache->storeHistory(std::move(page), room);
}
