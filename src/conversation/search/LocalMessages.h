#pragma once

#include "HistoryIndex.h"

/// The messages of one chat that a search can find on this computer.
struct LocalMessages {
    /// A message with its time, to sort the results of several chats.
    struct Hit {
        SharedMessage message;
        qint64 time = 0;
    };

    QString conversation;
    /// The loaded messages, or nothing if the chat's history is only on the disk.
    std::optional<std::vector<SharedMessage>> loaded;
    /// The matches on the disk.
    std::vector<HistoryIndex::Match> indexed;
    /// The sequence number at which the loaded history begins. Older messages can only be on the disk.
    std::optional<qint64> before;
    std::optional<QString> membership;
    qint64 cleared = 0;

    /// Returns the newest messages first. Can run in any thread, and stops when `cancelled` is set.
    std::vector<Hit> find(const HistoryQuery& query, const std::atomic<bool>& cancelled) const;
};
