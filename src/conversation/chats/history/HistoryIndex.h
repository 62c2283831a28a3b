#pragma once

#include "HistoryPage.h"
#include "HistoryQuery.h"

#include <QSet>
#include <atomic>
#include <limits>

class Database;

/// The recent messages of an account's chats in an SQLite file, with a full-text index. What is in it can be
/// fetched again: a damaged file is begun anew. It serves one thread.
class HistoryIndex {
public:
    /// What may be found in one chat.
    struct Scope {
        bool allows(const QString& id, qint64 sequence, const std::optional<QString>& stored) const;

        /// None allows every membership.
        std::optional<QString> membership;
        /// Messages up to this sequence id are cleared.
        qint64 cleared = 0;
        /// From this sequence id on, messages are known otherwise.
        qint64 before = std::numeric_limits<qint64>::max();
        QSet<QString> excluded;
    };
    struct Match {
        SharedMessage row;
        std::optional<QString> membership;
    };
    using Matches = std::map<QString, std::vector<Match>>;

    /// Touches nothing yet.
    explicit HistoryIndex(const QString& directory);
    ~HistoryIndex();

    /// Writes a chat's newest page, of at most 5,000 messages. Only what has changed since the last one costs
    /// time.
    void save(const HistoryPage& page, const QString& room);
    /// The newest messages of a chat; none when it isn't kept.
    std::optional<HistoryPage> page(const QString& room, int limit);
    /// Drops a message that changed; an edited one with everything older, so that it is fetched again.
    void invalidate(const QString& id, const QString& room, bool edited);
    void remove(const QString& room);
    /// The chat whose folder has this name.
    std::optional<QString> room(const QString& folder);
    /// The messages that contain all words, by chat; the last written come first.
    Matches matches(const QStringList& words, const std::map<QString, Scope>& rooms, HistoryQuery::Kind kind,
                    const MessageFilters& selection, const std::atomic<bool>& cancelled);

private:
    struct Room;
    struct Snapshot;

    template <class Work>
    auto use(bool making, Work work) -> std::invoke_result_t<Work>;
    std::optional<Room> storedRoom(const QString& room);
    void write(const Snapshot& next);
    void insert(const SharedMessage& message, bool isSearchable);
    void trim(const QString& room);
    void removeThrough(const QString& id, const QString& room);
    /// What was last written of a chat; null when that isn't known any longer.
    Snapshot* lastOf(const QString& room) const;
    void keep(std::unique_ptr<Snapshot> written);

    const QString file;
    std::unique_ptr<Database> database;
    /// What the last saves wrote, the latest first.
    std::vector<std::unique_ptr<Snapshot>> written;
};
