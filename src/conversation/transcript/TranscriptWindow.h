#pragma once

#include "HistoryPage.h"

/// Limits how much of the loaded history is shown: the newest messages, and all others from `oldest` on.
/// While `oldest` is set, new messages don't displace old ones.
struct TranscriptWindow {
    using Messages = std::vector<SharedMessage>;

    /// The sequence id of the first message to show; absent to show only the newest ones.
    std::optional<qint64> oldest;

    bool operator==(const TranscriptWindow&) const = default;

    /// The index of the first message to show.
    size_t start(const Messages& messages) const;
    /// Extends the window to a message and some before it. Without an id, it fixes the current start of the
    /// window.
    void include(const std::optional<QString>& id, const Messages& messages);
    /// Shows some more messages. Returns false if all are shown already.
    bool revealEarlier(const Messages& messages, bool group);
};
