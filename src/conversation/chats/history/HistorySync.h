#pragma once

#include "ChatHistory.h"
#include "ClearHistory.h"
#include "CoalescedReload.h"
#include "HistoryReview.h"
#include "RecentChats.h"
#include "SharedPromise.h"

#include <set>

struct MessageScroll;

/// Keeps the loaded history and its copy on the disk in sync with the service.
class HistorySync : public ChatPart {
    Q_OBJECT
public:
    /// The result of the last load.
    enum class LoadResult {
        /// Nothing has been loaded yet.
        unknown,
        current,
        offline,
        refused
    };
    /// What the next load has to update. A request during a load raises it, and a failed load restores it.
    enum class PendingLoad { nothing, newest, everything };

    ObservedValue<LoadResult> lastResult;
    PendingLoad pendingLoad = PendingLoad::nothing;
    ObservedValue<bool> loading;
    /// The error message of the last load, or empty.
    ObservedValue<QString> error;

    explicit HistorySync(Conversation& room);
    void end() override;

    /// No load has finished yet.
    bool initial() const { return lastResult == LoadResult::unknown; }
    bool offline() const { return lastResult == LoadResult::offline; }

    struct Load {
        /// Load the next older page.
        bool older = false;
        /// Compare all loaded messages with the service.
        bool recheck = false;
        bool openingAtUnread = false;
    };
    /// Loads the newest page, or the next older one. Concurrent callers wait for the same load, which
    /// continues if they are cancelled. Never throws: see `lastResult` and `error`.
    Task<> load(Load options);
    /// Reloads the newest page after events.
    CoalescedReload reloads;
    /// Loads a page without merging it into the history.
    Task<HistoryPage> browseHistory(QString before, int limit);
    void merge(const HistoryPage& page, bool older, const QDateTime& now);

    // Changes of the whole history
    void updateFromInbox(const Chat& row);
    void applyClear(const HistoryPage& page);
    Task<ClearHistory> prepareClear();
    Task<> clearHistory(ClearHistory clear);

    /// Loads a known message again. If it changes several times in the meantime, only one more load follows.
    Task<> refreshMessage(QString id);
    /// The message was edited, and has to be loaded again.
    void messageEdited(const QString& id);

    // The copy on the disk
    /// Shows the stored messages until the first page has been loaded.
    Task<> restoreHistory();
    Task<> restoreOlderRows();
    void saveRecent();

    /// Called when the chat is no longer visible: changes of older messages can wait.
    void cancelReview() { review.cancel(); }

    // After an outage
    bool needsRecovery() const { return offline(); }
    /// Repeats what has failed because of the outage.
    Task<> recover();
    /// Messages that have to be loaded again after a failure.
    const QSet<QString>& interrupted() const { return interruptedMessages; }
    bool isReviewing() const { return review.isRunning(); }
    /// Asks the chat store to call `recover` later.
    std::function<void()> refreshInterrupted;

    /// The views that currently show this chat.
    std::set<std::weak_ptr<MessageScroll>, std::owner_less<>> readers;

    /// How many stored messages are shown before the service has responded.
    static constexpr int newestRows = 150;

Q_SIGNALS:
    /// Emitted after a page has been merged into the history.
    void pageMerged(const HistoryPage& page, bool older);
    /// Emitted after cleared messages have been removed from the history.
    void cleared();

private:
    friend HistoryReview;
    using Snapshot = std::optional<RecentChats::CachedHistory>;

    // Loading
    void requestLoad(PendingLoad wanted) { pendingLoad = std::max(pendingLoad, wanted); }
    Task<std::monostate> run(Load options);
    Task<bool> loadOlder();
    Task<std::optional<HistoryPage>> fetchNewest(bool openingAtUnread);
    Task<HistoryPage> fetchPage(std::optional<QString> before);
    bool hasSeveralReaders() const;
    void accept(const HistoryPage& page, bool older, bool rechecks);
    void beginReview(const HistoryPage& page);
    Task<bool> fail(std::exception_ptr failure, PendingLoad due);
    void askForRecovery() const;

    // Single messages
    Task<> readMessage(QString id);
    void noteLocalChange(const QString& id, const ChatMessage* recalled);
    void retryMessage(const QString& id);

    // The copy on the disk
    Task<Snapshot> takeSnapshot();
    void forgetCached(const QString& message, bool edited);

    SharedTask<std::monostate> work;
    /// Messages that have changed while a page was being loaded: their recalled version, or nothing if they
    /// were deleted.
    std::map<QString, std::optional<ChatMessage>> changesDuringLoad;
    /// The current request for each message that is being loaded again. Responses to earlier requests are
    /// ignored.
    std::map<QString, QUuid> messageRequests;
    QSet<QString> interruptedMessages;
    /// The reloads of single messages that are running, by message id.
    std::map<QString, CoalescedReload> messageReloads;
    HistoryReview review{*this};
    /// Incremented when a message has been removed from the copy on the disk.
    int cacheRevision = 0;
    std::shared_ptr<RecentChats> recent;
    SharedTask<Snapshot> snapshot;
    std::optional<RecentChats::PendingWrite> pendingWrite;
};
