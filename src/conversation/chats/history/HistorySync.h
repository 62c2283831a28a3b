#pragma once

#include "Answer.h"
#include "ChatHistory.h"
#include "ClearHistory.h"
#include "HistoryReview.h"
#include "NewsRead.h"
#include "RecentChats.h"

#include <set>

struct MessageScroll;

/// Brings the held history into agreement with the service, and the copy on the disk with it.
class HistorySync : public ChatPart {
    Q_OBJECT
public:
    /// How the last load of the chat ended.
    enum class Agreement {
        /// None has.
        unknown,
        current,
        offline,
        refused
    };
    /// What the next load has to look at. To ask during a load raises it, and an outage puts it back.
    enum class Owed { nothing, newest, everything };

    ObservedValue<Agreement> agreement;
    Owed owed = Owed::nothing;
    ObservedValue<bool> loading;
    /// Why the last load failed; empty for no reason.
    ObservedValue<QString> error;

    explicit HistorySync(Conversation& room);
    void end() override;

    /// The first load has not ended.
    bool initial() const { return agreement == Agreement::unknown; }
    bool offline() const { return agreement == Agreement::offline; }

    struct Load {
        /// The next older page.
        bool older = false;
        /// Looks again at all that is held.
        bool recheck = false;
        bool openingAtUnread = false;
    };
    /// The newest page, or the next older one. The load belongs to the chat, and all who ask wait for the
    /// same one. It never fails: see `agreement` and `error`.
    Task<> load(Load options);
    /// The newest page, after events that tell of changes.
    NewsRead news;
    /// A page that is not merged into what is held.
    Task<HistoryPage> browseHistory(QString before, int limit);
    void merge(const HistoryPage& page, bool older, const QDateTime& now);

    // What the service says of the chat's history as a whole
    void updateFromInbox(const Chat& row);
    void applyClear(const HistoryPage& page);
    Task<ClearHistory> prepareClear();
    Task<> clearHistory(ClearHistory clear);

    /// Reads a known message again. However often it changes meanwhile, one more read follows.
    Task<> refreshMessage(QString id);
    /// The service has another version of a message.
    void messageEdited(const QString& id);

    // The disk
    /// Shows what it holds, before the first page has come.
    Task<> restoreHistory();
    Task<> restoreOlderRows();
    void saveRecent();

    /// Nobody looks at the chat any longer: what changed far up can wait.
    void cancelReview() { review.cancel(); }

    // After an outage
    bool needsRecovery() const { return offline(); }
    /// Loads what was cut off.
    Task<> recover();
    /// Messages whose reading was cut off.
    const QSet<QString>& interrupted() const { return interruptedMessages; }
    bool isReviewing() const { return review.isRunning(); }
    /// Asks the store to try again later.
    std::function<void()> refreshInterrupted;

    /// The lists that show this chat, as long as they do.
    std::set<std::weak_ptr<MessageScroll>, std::owner_less<>> readers;

    /// How many rows a chat shows before the service has answered.
    static constexpr int newestRows = 150;

Q_SIGNALS:
    /// A page has come and stands in the history.
    void agreed(const HistoryPage& page, bool older);
    /// The held history lacks now what the user has cleared.
    void cleared();

private:
    friend HistoryReview;
    using Snapshot = std::optional<RecentChats::CachedHistory>;

    // Loading
    void owe(Owed wanted) { owed = std::max(owed, wanted); }
    Task<std::monostate> run(Load options);
    Task<bool> loadOlder();
    Task<std::optional<HistoryPage>> fetchNewest(bool openingAtUnread);
    Task<HistoryPage> fetchPage(std::optional<QString> before);
    bool hasSeveralReaders() const;
    void accept(const HistoryPage& page, bool older, bool rechecks);
    void beginReview(const HistoryPage& page);
    Task<bool> fail(std::exception_ptr failure, Owed due);
    void askForRecovery() const;

    // Single messages
    Task<> readMessage(QString id);
    void overtake(const QString& id, const ChatMessage* recalled);
    void retryMessage(const QString& id);

    // The disk
    Task<Snapshot> takeSnapshot();
    void forgetCached(const QString& message, bool edited);

    SharedTask<std::monostate> work;
    /// Messages that changed while a page was on its way: as recalled, or none when they were removed.
    std::map<QString, std::optional<ChatMessage>> changesDuringLoad;
    /// Tokens of the messages that are being read again, as long as the answer counts.
    std::map<QString, QUuid> messageRequests;
    QSet<QString> interruptedMessages;
    std::map<QString, NewsRead> messageNews;
    HistoryReview review{*this};
    /// Counts the messages that the cache had to forget.
    int cacheRevision = 0;
    std::shared_ptr<RecentChats> recent;
    SharedTask<Snapshot> snapshot;
    std::optional<RecentChats::PendingWrite> pendingWrite;
};
