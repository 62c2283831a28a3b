#pragma once

#include "ChatHistory.h"
#include "ClearHistory.h"
#include "CoalescedReload.h"
#include "HistoryReview.h"
#include "SharedPromise.h"

#include <set>

class MessageReloads;
struct MessageScroll;
class StoredHistory;

/// Loads the history from the service, page by page, and applies changes of the whole history.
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

    explicit HistorySync(Conversation& conversation);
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

    /// Called when the chat is no longer visible: changes of older messages can wait.
    void cancelReview() { review.cancel(); }
    bool isReviewing() const { return review.isRunning(); }
    /// Repeats the load that has failed because of an outage.
    Task<> recover();

    /// The views that currently show this chat.
    std::set<std::weak_ptr<MessageScroll>, std::owner_less<>> readers;

Q_SIGNALS:
    /// Emitted after a page has been merged into the history.
    void pageMerged(const HistoryPage& page, bool older);
    /// Emitted after cleared messages have been removed from the history.
    void cleared();

private:
    friend HistoryReview;

    void requestLoad(PendingLoad wanted) { pendingLoad = std::max(pendingLoad, wanted); }
    Task<std::monostate> run(Load options);
    Task<bool> loadOlder();
    Task<std::optional<HistoryPage>> fetchNewest(bool openingAtUnread);
    Task<HistoryPage> fetchPage(std::optional<QString> before);
    bool hasSeveralReaders() const;
    void accept(const HistoryPage& page, bool older, bool rechecks);
    void beginReview(const HistoryPage& page);
    Task<bool> fail(std::exception_ptr failure, PendingLoad due);
    void setResult(LoadResult result);

    StoredHistory& stored;
    MessageReloads& messages;
    SharedTask<std::monostate> work;
    /// Messages that have changed while a page was being loaded: their recalled version, or nothing if they
    /// were deleted.
    std::map<QString, std::optional<ChatMessage>> changesDuringLoad;
    HistoryReview review{*this};
};
