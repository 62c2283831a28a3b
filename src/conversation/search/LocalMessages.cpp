#include "LocalMessages.h"

#include "SearchText.h"

#include <algorithm>

std::vector<LocalMessages::Hit> LocalMessages::find(const HistoryQuery& query,
                                                    const std::atomic<bool>& cancelled) const {
    auto words = query.words();
    for (auto& word : words)
        word = foldedForSearch(word);
    const auto matches = [&](const ChatMessage& message) {
        if (cancelled || message.conversationId != conversation || message.sequenceId <= cleared ||
            !searchable(message) || !HistoryQuery::includes(query.kind, message.content) ||
            !query.filters.includes(message))
            return false;
        const auto text = foldedForSearch(searchText(message));
        return std::ranges::all_of(words, [&](const QString& word) { return text.contains(word); });
    };

    std::vector<Hit> hits;
    const auto take = [&](const SharedMessage& message) {
        if (!matches(*message))
            return;
        const auto date = message->date();
        hits.push_back({message, date ? date->toMSecsSinceEpoch() : std::numeric_limits<qint64>::min()});
    };
    if (words.isEmpty())
        return hits;
    QSet<QString> known;
    if (loaded)
        for (const auto& message : *loaded) {
            known.insert(message->messageId);
            take(message);
        }
    for (const auto& [message, stored] : indexed)
        if ((!membership || stored == membership) && (!loaded || message->sequenceId < before.value_or(0)) &&
            !known.contains(message->messageId))
            take(message);
    std::ranges::stable_sort(hits, std::greater(), [](const Hit& hit) { return hit.message->sequenceId; });
    return hits;
}
