#include "HistoryIndex.h"

#include "Database.h"
#include "Files.h"
#include "History.h"
#include "SearchText.h"

#include <QFileInfo>
#include <algorithm>

namespace {

constexpr int maxKept = 5000;
constexpr int maxFound = 500;
/// How many messages of all chats are kept in memory as they were last saved, to save only the changes.
constexpr size_t maxRemembered = 3 * maxKept;
/// Enough for the open and the most recent chats, which are saved again and again.
constexpr size_t maxRememberedConversations = 8;
constexpr auto endOfHistory = std::numeric_limits<qint64>::max();

/// Messages and their search terms have the same row ids.
constexpr char schema[] = R"(
CREATE TABLE IF NOT EXISTS rooms (
  room TEXT PRIMARY KEY, membership TEXT, cursor TEXT, cleared INTEGER NOT NULL, receipt BLOB, token TEXT
);
CREATE TABLE IF NOT EXISTS messages (
  room TEXT NOT NULL REFERENCES rooms ON DELETE CASCADE,
  id TEXT NOT NULL, seq INTEGER NOT NULL, body BLOB NOT NULL, kinds TEXT, UNIQUE(room, id)
);
CREATE INDEX IF NOT EXISTS timeline ON messages(room, seq);
CREATE VIRTUAL TABLE IF NOT EXISTS terms USING fts5(text, tokenize='trigram');
CREATE TRIGGER IF NOT EXISTS forget AFTER DELETE ON messages BEGIN
  DELETE FROM terms WHERE rowid = old.rowid;
END;
)";

/// Decrement this with each change of `foldedForSearch`. It is negative because earlier versions replace such
/// a number with 1 when they open the file. So the texts that they have added are folded again, too.
constexpr int folding = -2;

/// Updates the texts that an older version has folded. Otherwise, searches wouldn't find them.
void refoldSearchTexts(Database& database) {
    if (database.version() == folding)
        return;
    database.transaction([&] {
        std::vector<std::pair<qint64, QString>> changed;
        for (auto terms = database.select("SELECT rowid, text FROM terms"); terms.next();)
            if (const auto old = terms.text(1), text = foldedForSearch(old); text != old)
                changed.emplace_back(terms.integer(0), text);
        for (const auto& [row, text] : changed)
            database.run("UPDATE terms SET text = ? WHERE rowid = ?", text, row);
        database.setVersion(folding);
    });
}

constexpr char removeMessage[] = "DELETE FROM messages WHERE room = ? AND id = ?";

/// Returns nothing if the JSON can't be decoded.
template <class T>
std::optional<T> decoded(QByteArrayView json) {
    try {
        return decodeJson<T>(QByteArray::fromRawData(json.data(), json.size()));
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

/// The kinds of search that find the message, each preceded by a comma.
QString kindsOf(const MessageContent& content) {
    QString kinds;
    for (const auto kind : {HistoryQuery::Kind::text, HistoryQuery::Kind::image, HistoryQuery::Kind::video,
                            HistoryQuery::Kind::voice, HistoryQuery::Kind::file})
        if (HistoryQuery::includes(kind, content))
            kinds += ',' + textOf(kind);
    return kinds;
}

/// Looks up the words of a search. The full-text index contains trigrams, so words of fewer than three
/// characters are searched for in the texts themselves.
class WordSearch {
public:
    explicit WordSearch(const QStringList& words) {
        for (const auto& word : words) {
            // FTS5 treats a null character as the end of the query.
            auto folded = foldedForSearch(word).remove(QChar(QChar::Null));
            if (folded.toUcs4().size() < 3)
                shortWords.push_back(folded.toStdString());
            else
                phrases.append('"' + folded.replace('"', "\"\"") + '"');
        }
    }

    /// Returns row ids and texts, of one chat or of all.
    Database::Rows select(Database& database, const std::optional<QString>& conversation) const {
        if (!phrases.isEmpty())
            return database.select(
                "SELECT rowid, text FROM terms WHERE terms MATCH ?1 AND "
                "(?2 IS NULL OR rowid IN (SELECT rowid FROM messages WHERE room = ?2)) ORDER BY rowid DESC",
                phrases.join(" AND "), conversation);
        // Read the table behind the index, because reading through the index takes twice as long.
        return database.select(
            "SELECT id, c0 FROM terms_content WHERE "
            "?1 IS NULL OR id IN (SELECT rowid FROM messages WHERE room = ?1) ORDER BY id DESC",
            conversation);
    }
    bool hasShortWords(QByteArrayView utf8) const {
        // std::string_view::find is several times faster than QByteArrayView::indexOf.
        const std::string_view text(utf8.data(), size_t(utf8.size()));
        return std::ranges::all_of(
            shortWords, [&](const std::string& word) { return text.find(word) != std::string_view::npos; });
    }

private:
    QStringList phrases;
    std::vector<std::string> shortWords;
};

} // namespace

struct HistoryIndex::StoredConversation {
    std::optional<QString> membership;
    std::optional<QString> cursor;
    qint64 cleared;
    std::optional<QByteArray> receipt;
    std::optional<QString> token;
};

/// A page in the form in which it is saved.
struct HistoryIndex::Snapshot {
    Snapshot(const HistoryPage& page, const QString& conversation)
        : conversation(conversation)
        , page(page) {
        start = page.cursor.value_or(QString()).toLongLong();
        for (const auto& message : page.messages)
            start = std::min(start, message->sequenceId);
        for (const auto& message : History{.messages = page.messages}.transcript())
            if (::searchable(*message))
                searchable.insert(message->messageId);
    }

    QString conversation;
    HistoryPage page;
    /// Saved with the chat. As long as the stored token is the same, the stored page is, too.
    QString token = QUuid::createUuid().toString(QUuid::WithoutBraces);
    QSet<QString> searchable;
    /// The page contains all messages from this sequence id on.
    qint64 start;
};

HistoryIndex::HistoryIndex(const QString& directory)
    : file(directory + "/history.sqlite") {}

HistoryIndex::~HistoryIndex() = default;

/// Runs work on the database. If there is no file, does nothing unless `making` is true. A damaged file is
/// replaced by a new one.
template <class Work>
auto HistoryIndex::use(bool making, Work work) -> std::invoke_result_t<Work> {
    const auto attempt = [&] {
        if (!database && (making || QFileInfo::exists(file))) {
            auto opened = std::make_unique<Database>(file, schema);
            refoldSearchTexts(*opened);
            database = std::move(opened);
        }
        return database ? work() : decltype(work())();
    };
    try {
        return attempt();
    } catch (const DatabaseFailure& failure) {
        if (!failure.isDamage())
            throw;
    }
    database.reset();
    // Delete the write-ahead log first. Otherwise, SQLite would apply it to the new file.
    for (const auto* part : {"-wal", "-shm", ""})
        Files::remove(file + part);
    return attempt();
}

std::optional<HistoryIndex::StoredConversation>
HistoryIndex::storedConversation(const QString& conversation) {
    auto rows = database->select(
        "SELECT membership, cursor, cleared, receipt, token FROM rooms WHERE room = ?", conversation);
    if (!rows.next())
        return std::nullopt;
    return StoredConversation{.membership = rows.optionalText(0),
                              .cursor = rows.optionalText(1),
                              .cleared = rows.integer(2),
                              .receipt =
                                  rows.isNull(3) ? std::nullopt : std::optional(rows.data(3).toByteArray()),
                              .token = rows.optionalText(4)};
}

void HistoryIndex::save(const HistoryPage& page, const QString& conversation) {
    auto next = std::make_unique<Snapshot>(page, conversation);
    use(true, [&] { database->transaction([&] { write(*next); }); });
    addSnapshot(std::move(next));
}

HistoryIndex::Snapshot* HistoryIndex::lastOf(const QString& conversation) const {
    const auto found =
        std::ranges::find(written, conversation, [](const auto& snapshot) { return snapshot->conversation; });
    return found == written.end() ? nullptr : found->get();
}

void HistoryIndex::addSnapshot(std::unique_ptr<Snapshot> next) {
    std::erase_if(written,
                  [&](const auto& snapshot) { return snapshot->conversation == next->conversation; });
    written.insert(written.begin(), std::move(next));
    size_t count = 0;
    const auto tooOld = std::ranges::find_if(written, [&](const auto& snapshot) {
        count += snapshot->page.messages.size();
        return count > maxRemembered;
    });
    written.erase(tooOld, written.end());
    if (written.size() > maxRememberedConversations)
        written.resize(maxRememberedConversations);
}

void HistoryIndex::write(const Snapshot& next) {
    const auto& page = next.page;
    const auto& conversation = next.conversation;
    const auto cleared = page.historyClearedSeq.value_or(0);
    const auto old = storedConversation(conversation);

    // Keep older messages if there is no gap between them and the page.
    const auto newest = [&] {
        auto rows = database->select("SELECT MAX(seq) FROM messages WHERE room = ?", conversation);
        return rows.next() ? rows.integer(0) : 0;
    };
    const bool keepsOlder = page.hasMore && cleared < next.start && old &&
                            old->membership == page.historyMembershipId && old->cleared == cleared &&
                            newest() >= next.start - 1;
    const auto start = keepsOlder ? next.start : 0;

    std::unordered_map<QString, const SharedMessage*> outdated;
    auto knownFrom = endOfHistory;
    const auto* const last = lastOf(conversation);
    if (last && old && old->token == last->token) {
        knownFrom = last->start;
        for (const auto& message : last->page.messages)
            if (message->sequenceId >= start)
                outdated.emplace(message->messageId, &message);
    }
    std::vector<const SharedMessage*> changed;
    for (const auto& message : page.messages) {
        if (message->conversationId != conversation || !message->visible() || message->sequenceId <= cleared)
            continue;
        const auto& id = message->messageId;
        const auto written = outdated.find(id);
        if (written != outdated.end() && *written->second == message &&
            last->searchable.contains(id) == next.searchable.contains(id))
            outdated.erase(written);
        else
            changed.push_back(&message);
    }

    database->run("DELETE FROM messages WHERE room = ? AND seq >= ? AND seq < ?", conversation, start,
                  knownFrom);
    for (const auto& [id, message] : outdated)
        database->run(removeMessage, conversation, id);

    auto cursor = page.hasMore ? page.cursor : std::nullopt;
    if (keepsOlder &&
        database->select("SELECT 1 FROM messages WHERE room = ? AND seq < ?", conversation, start).next())
        cursor = old->cursor;
    const auto receipt = page.receipt ? std::optional(encodeJson(*page.receipt)) : std::nullopt;
    database->run("INSERT INTO rooms VALUES (?, ?, ?, ?, ?, ?) ON CONFLICT(room) DO UPDATE SET "
                  "membership = excluded.membership, cursor = excluded.cursor, cleared = excluded.cleared, "
                  "receipt = excluded.receipt, token = excluded.token",
                  conversation, page.historyMembershipId, cursor, cleared, receipt, next.token);

    for (const auto* message : changed)
        insert(*message, next.searchable.contains((*message)->messageId));
    trim(conversation);
}

void HistoryIndex::insert(const SharedMessage& message, bool isSearchable) {
    database->run("INSERT INTO messages VALUES (?, ?, ?, ?, ?)", message->conversationId, message->messageId,
                  message->sequenceId, encodeJson(*message), kindsOf(message->content));
    if (isSearchable)
        database->run("INSERT INTO terms(rowid, text) VALUES (?, ?)", database->lastRow(),
                      foldedForSearch(searchText(*message)));
}

void HistoryIndex::trim(const QString& conversation) {
    qint64 oldest = 0;
    {
        auto rows =
            database->select("SELECT seq FROM messages WHERE room = ? ORDER BY seq DESC LIMIT 1 OFFSET ?",
                             conversation, maxKept - 1);
        if (!rows.next())
            return;
        oldest = rows.integer(0);
    }
    if (database->run("DELETE FROM messages WHERE room = ? AND seq < ?", conversation, oldest) > 0)
        database->run("UPDATE rooms SET cursor = ? WHERE room = ?", QString::number(oldest), conversation);
}

std::optional<HistoryPage> HistoryIndex::page(const QString& conversation, int limit) {
    return use(false, [&]() -> std::optional<HistoryPage> {
        const auto stored = storedConversation(conversation);
        if (!stored)
            return std::nullopt;
        HistoryPage page{.cursor = stored->cursor,
                         .historyClearedSeq = stored->cleared,
                         .historyMembershipId = stored->membership,
                         .receipt = stored->receipt ? decoded<Delivery>(*stored->receipt) : std::nullopt};
        auto rows =
            database->select("SELECT seq, body FROM messages WHERE room = ? ORDER BY seq DESC LIMIT ?",
                             conversation, limit + 1);
        while (rows.next()) {
            auto message =
                int(page.messages.size()) < limit ? decoded<ChatMessage>(rows.data(1)) : std::nullopt;
            if (!message) {
                // The service has the older messages. This is also the case if another version of the program
                // has stored one that can't be decoded.
                if (page.messages.empty())
                    return std::nullopt;
                page.cursor = QString::number(page.messages.back()->sequenceId);
                break;
            }
            page.messages.push_back(std::move(*message));
        }
        std::ranges::reverse(page.messages);
        page.hasMore = page.cursor.has_value();
        return page;
    });
}

void HistoryIndex::invalidate(const QString& id, const QString& conversation, bool edited) {
    use(false, [&] {
        database->transaction([&] {
            if (edited)
                removeThrough(id, conversation);
            else
                database->run(removeMessage, conversation, id);
        });
    });
    // If the next page contains the message, it has to be saved again.
    if (auto* const last = lastOf(conversation))
        std::erase_if(last->page.messages, [&](const auto& message) { return message->messageId == id; });
}

void HistoryIndex::removeThrough(const QString& id, const QString& conversation) {
    const int removed = database->run("DELETE FROM messages WHERE room = ?1 AND seq <= "
                                      "(SELECT seq FROM messages WHERE room = ?1 AND id = ?2)",
                                      conversation, id);
    if (removed == 0)
        return;
    database->run("UPDATE rooms SET token = NULL, "
                  "cursor = (SELECT MIN(seq) FROM messages WHERE room = ?1) WHERE room = ?1",
                  conversation);
    database->run("DELETE FROM rooms WHERE room = ? AND cursor IS NULL", conversation);
}

void HistoryIndex::remove(const QString& conversation) {
    std::erase_if(written, [&](const auto& snapshot) { return snapshot->conversation == conversation; });
    use(false, [&] { database->run("DELETE FROM rooms WHERE room = ?", conversation); });
}

std::optional<QString> HistoryIndex::conversation(const QString& folder) {
    return use(false, [&]() -> std::optional<QString> {
        for (auto rows = database->select("SELECT room FROM rooms"); rows.next();)
            if (auto conversation = rows.text(0); Files::hashedName(conversation) == folder)
                return conversation;
        return std::nullopt;
    });
}

bool HistoryIndex::Scope::allows(const QString& id, qint64 sequence,
                                 const std::optional<QString>& stored) const {
    return sequence > cleared && sequence < before && (!membership || membership == stored) &&
           !excluded.contains(id);
}

HistoryIndex::Matches HistoryIndex::matches(const QStringList& words,
                                            const std::map<QString, Scope>& conversations,
                                            HistoryQuery::Kind kind, const MessageFilters& selection,
                                            const std::atomic<bool>& cancelled) {
    if (words.isEmpty() || conversations.empty())
        return {};
    const WordSearch search(words);
    const auto only = conversations.size() == 1 ? std::optional(conversations.begin()->first) : std::nullopt;
    const auto kindName = textOf(kind).toUtf8();

    return use(false, [&] {
        Matches matches;
        int left = maxFound;
        for (auto texts = search.select(*database, only); left > 0 && !cancelled && texts.next();) {
            if (!search.hasShortWords(texts.data(1)))
                continue;
            auto row = database->select(
                "SELECT messages.room, id, seq, membership, kinds, body "
                "FROM messages JOIN rooms ON rooms.room = messages.room WHERE messages.rowid = ?",
                texts.integer(0));
            if (!row.next() || row.data(4).indexOf(kindName) < 0)
                continue;
            const auto scope = conversations.find(row.text(0));
            const auto membership = row.optionalText(3);
            if (scope == conversations.end() ||
                !scope->second.allows(row.text(1), row.integer(2), membership))
                continue;
            auto message = decoded<ChatMessage>(row.data(5));
            if (!message || !selection.includes(*message))
                continue;
            matches[scope->first].push_back({std::move(*message), membership});
            --left;
        }
        return matches;
    });
}
