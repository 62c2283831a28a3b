#pragma once

#include "ChatPart.h"
#include "RecentChats.h"
#include "SharedPromise.h"

/// The copy of the chat's history on the disk. It is shown until the service responds.
class StoredHistory : public ChatPart {
    Q_OBJECT
public:
    explicit StoredHistory(Conversation& conversation);

    /// Shows the newest stored messages, unless the service has already responded.
    Task<> restore();
    /// Shows stored messages that are older than the loaded ones.
    Task<> restoreOlder();
    /// Called when the service has responded, or can't be reached.
    void endRestoring();

    /// Stores the newest loaded messages.
    void save();
    /// Removes a message that was deleted. See `RecentChats::forget`.
    void forget(const QString& message, bool edited);

    /// How many stored messages are shown before the service has responded.
    static constexpr int newestRows = 150;

private:
    using Snapshot = std::optional<RecentChats::CachedHistory>;

    Task<Snapshot> takeSnapshot();

    std::shared_ptr<RecentChats> recent;
    SharedTask<Snapshot> snapshot;
    bool restores = true;
    /// Incremented when a message has been removed from the disk.
    int revision = 0;
    std::optional<RecentChats::PendingWrite> pendingWrite;
};
