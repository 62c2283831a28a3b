#pragma once

#include "Session.h"

struct Chat;
struct HistoryPage;

/// The messages of a chat that mention the user and that they have yet to be taken to, the oldest first.
struct MentionTrail {
    struct Target {
        QString id;
        qint64 sequence;
        bool operator==(const Target&) const = default;
    };

    std::vector<Target> targets;
    bool operator==(const MentionTrail&) const = default;

    /// The unread ones, else the newest one. Asks the service for the chat's history, and throws when that
    /// holds none.
    static Task<MentionTrail> load(Chat chat, Session session);

    void removed(const QString& id);
    /// Counts only for the next one.
    void visited(const QString& id);
    /// This trail, newly loaded, without what the user has visited on the one before.
    MentionTrail resuming(const MentionTrail& previous, qint64 clearedThrough) const;
};
