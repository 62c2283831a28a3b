#pragma once

#include "RecentChats.h"

#include <QSet>
#include <QUuid>
#include <functional>
#include <set>

struct MessageScroll;

/// How far one chat's history agrees with the service: what is being loaded, what changed meanwhile, and what
/// has to be asked again.
class HistorySync {
public:
    using Snapshot = std::optional<RecentChats::CachedHistory>;

    /// How many rows a chat shows before the service has answered.
    static constexpr int newestRows = 150;

    /// A change that arrived while a page was on its way.
    struct Change {
        /// The message as recalled; none when it was removed.
        std::optional<ChatMessage> recalled;
    };

    /// Begins to read what the disk holds of the chat.
    HistorySync(std::shared_ptr<RecentChats> recent, const QString& room);

    /// What the disk held; once only.
    Task<Snapshot> takeSnapshot();
    /// What was read from the disk no longer describes the chat.
    void discardSnapshot() { snapshot = {}; }
    /// Of several writes in a row, only those that have begun and the last are carried out.
    void save(HistoryPage page, const std::shared_ptr<RecentChats>& cache, const QString& room);

    /// The next load of the newest page looks at all that is held.
    bool needsRecheck = false;
    /// The newest page was asked for while another was loading.
    bool pendingRefresh = false;
    /// The newest page could not be had.
    bool needsRecovery = false;
    /// Asks the store to try again later.
    std::function<void()> refreshInterrupted;

    /// The lists that show this chat, as long as they do.
    std::set<std::weak_ptr<MessageScroll>, std::owner_less<>> readers;
    bool hasSeveralReaders() const;
    /// Tokens of the messages that are being read again: only the latest read counts.
    std::map<QString, QUuid> messageRequests;
    std::map<QString, Change> changesDuringLoad;
    /// Messages whose reading was cut off.
    QSet<QString> interruptedMessages;
    RunningTask review;
    /// Ids that changed while a review runs; none at other times.
    std::optional<QSet<QString>> liveChangesDuringReview;
    /// Counts the messages that the cache had to forget.
    int cacheRevision = 0;

private:
    std::shared_ptr<RecentChats> recent;
    SharedTask<Snapshot> snapshot;
    std::optional<RecentChats::PendingWrite> pendingWrite;
};
