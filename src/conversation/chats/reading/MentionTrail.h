#pragma once

#include "Session.h"

struct Chat;
struct HistoryPage;

/// The mentions of the user in a chat that they can still jump to, the oldest first.
struct MentionTrail {
    struct Target {
        QString id;
        qint64 sequence;
        bool operator==(const Target&) const = default;
    };

    std::vector<Target> targets;
    bool operator==(const MentionTrail&) const = default;

    /// Loads the unread mentions, or the newest one if all are read. Throws if there are none.
    static Task<MentionTrail> load(Chat chat, Session session);

    void removed(const QString& id);
    /// Removes the message from the list if it is the next one.
    void visited(const QString& id);
    /// Removes the mentions that were already visited in `previous` from this newly loaded list.
    MentionTrail resuming(const MentionTrail& previous, qint64 clearedThrough) const;
};
