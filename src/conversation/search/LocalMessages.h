#pragma once

#include "HistoryIndex.h"

/// What this computer has of one chat's messages, as far as a search may find it.
struct LocalMessages {
    /// One message, with its time so that those of several chats can be put in order.
    struct Hit {
        SharedMessage message;
        qint64 time = 0;
    };

    QString room;
    /// None when the chat has no history here but on the disk.
    std::optional<std::vector<SharedMessage>> loaded;
    /// What the disk has found.
    std::vector<HistoryIndex::Match> indexed;
    /// Of the loaded history: what is older can only be on the disk.
    std::optional<qint64> before;
    std::optional<QString> membership;
    qint64 cleared = 0;

    /// The newest first. For any thread; nothing more is looked at once `cancelled` is set.
    std::vector<Hit> find(const HistoryQuery& query, const std::atomic<bool>& cancelled) const;
};
