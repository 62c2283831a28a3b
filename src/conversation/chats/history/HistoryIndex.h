#pragma once

#include "HistoryPage.h"
#include "HistoryQuery.h"

#include <QSet>
#include <atomic>
#include <limits>

class Database;

/// The recent messages of an account in an SQLite file with a full-text index. Everything in it can be loaded
/// again, so a damaged file is simply replaced. Not thread-safe.
class HistoryIndex {
public:
    /// Which messages of a chat may be found.
    struct Scope {
        bool allows(const QString& id, qint64 sequence, const std::optional<QString>& stored) const;

        /// If absent, any membership is allowed.
        std::optional<QString> membership;
        /// Messages up to this sequence id have been cleared.
        qint64 cleared = 0;
        /// Messages from this sequence id on are in memory, and are searched there.
        qint64 before = std::numeric_limits<qint64>::max();
        QSet<QString> excluded;
    };
    struct Match {
        SharedMessage row;
        std::optional<QString> membership;
    };
    using Matches = std::map<QString, std::vector<Match>>;

    /// Doesn't access the disk yet.
    explicit HistoryIndex(const QString& directory);
    ~HistoryIndex();

    /// Saves the newest page of a chat, with at most 5,000 messages. Only writes what has changed since the
    /// last call.
    void save(const HistoryPage& page, const QString& conversation);
    /// The newest messages of a chat; absent if the chat isn't stored.
    std::optional<HistoryPage> page(const QString& conversation, int limit);
    /// Removes a message that was deleted. If it was edited instead, also removes all older ones, so that
    /// they are loaded again together with it.
    void invalidate(const QString& id, const QString& conversation, bool edited);
    void remove(const QString& conversation);
    /// Finds the chat whose media folder has this name.
    std::optional<QString> conversation(const QString& folder);
    /// The messages that contain all words, by chat. Those that were saved last come first.
    Matches matches(const QStringList& words, const std::map<QString, Scope>& conversations,
                    HistoryQuery::Kind kind, const MessageFilters& selection,
                    const std::atomic<bool>& cancelled);

private:
    struct StoredConversation;
    struct Snapshot;

    template <class Work>
    auto use(bool making, Work work) -> std::invoke_result_t<Work>;
    std::optional<StoredConversation> storedConversation(const QString& conversation);
    void write(const Snapshot& next);
    void insert(const SharedMessage& message, bool isSearchable);
    void trim(const QString& conversation);
    void removeThrough(const QString& id, const QString& conversation);
    /// What was last saved for a chat; null if that isn't known any more.
    Snapshot* lastOf(const QString& conversation) const;
    void addSnapshot(std::unique_ptr<Snapshot> written);

    const QString file;
    std::unique_ptr<Database> database;
    /// The pages that were saved last, the most recent first.
    std::vector<std::unique_ptr<Snapshot>> written;
};
