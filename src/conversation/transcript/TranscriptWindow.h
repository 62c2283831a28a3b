#pragma once

#include "HistoryPage.h"

/// How much of the loaded history the transcript shows: its newest rows, and from `oldest` on, what was asked
/// for. What arrives later is added, so that nothing leaves while someone reads.
struct TranscriptWindow {
    using Messages = std::vector<SharedMessage>;

    /// The sequence id of the first message that shows; none shows just the newest.
    std::optional<qint64> oldest;

    bool operator==(const TranscriptWindow&) const = default;

    /// The index of the first message that shows.
    size_t start(const Messages& messages) const;
    /// Shows a message too, with some before it. None only keeps what shows now.
    void include(const std::optional<QString>& id, const Messages& messages);
    /// Shows a step more; false when everything shows already.
    bool revealEarlier(const Messages& messages, bool group);
};
