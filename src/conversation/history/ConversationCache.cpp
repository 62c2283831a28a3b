#include "Conversation.h"

// What the disk holds of the chat's history: shown before the service answers, and kept up to date.

namespace {

constexpr int allRows = 5000;

std::optional<qint64> sequenceOf(const std::optional<QString>& cursor) {
    const auto number = cursor.value_or(QString()).toLongLong();
    return number > 0 ? std::optional(number) : std::nullopt;
}

} // namespace

Task<> Conversation::restoreHistory() {
    auto cached = co_await historySync.takeSnapshot();
    if (cached && historySync.cacheRevision > 0) {
        // A row changed since it was read.
        const auto revision = historySync.cacheRevision;
        const auto recent = session.isCurrent() ? session.recent() : nullptr;
        cached = recent ? co_await recent->history(id(), HistorySync::newestRows) : std::nullopt;
        if (historySync.cacheRevision != revision)
            co_return;
    }
    const auto& row = chat.value();
    if (!cached || !session.isCurrent() || !session.recent() || accessDenied || !initial ||
        !history().messages.empty() ||
        (row.historyMembershipId && row.historyMembershipId != cached->history.membership))
        co_return;
    const auto cleared = row.historyClearedSeq.value_or(0);
    if (cached->history.cleared >= cleared)
        receipts.reset(cached->receipt);
    else
        cached->history.apply(cached->history.clearPage(cleared), id(), true);
    setHistory(std::move(cached->history));
}

Task<> Conversation::restoreOlderRows() {
    const auto start = sequenceOf(history().cursor);
    const auto recent = session.isCurrent() ? session.recent() : nullptr;
    if (!start || !recent)
        co_return;
    const auto revision = std::pair(quoteRevision.value(), historySync.cacheRevision);
    const auto cached = co_await recent->history(id(), allRows);
    checkCancelled();
    if (!cached || !session.isCurrent() || accessDenied ||
        revision != std::pair(quoteRevision.value(), historySync.cacheRevision))
        co_return;

    const auto& [stored, receipt] = *cached;
    if (history().membership != stored.membership || history().cleared < stored.cleared ||
        sequenceOf(history().cursor) != start || stored.messages.empty() ||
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
    editHistory([&](History& history) { history.apply(page, id(), true); });
}

void Conversation::saveRecent() {
    if (accessDenied)
        return;
    auto page = history().recent();
    const auto& receipt = receipts.current.value();
    if (receipt && std::ranges::any_of(page.messages, [&](const SharedMessage& message) {
            return message->messageId == receipt->messageId;
        }))
        page.receipt = receipt;
    historySync.save(std::move(page), session.recent(), id());
}

void Conversation::invalidateCachedMessage(const QString& message, bool edited) {
    ++historySync.cacheRevision;
    if (const auto recent = session.recent())
        recent->forget(message, id(), edited);
}
