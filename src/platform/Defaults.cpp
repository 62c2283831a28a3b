#include "Defaults.h"

#include "Files.h"
#include "Log.h"
#include "Worker.h"

#include <QFile>
#include <QFileInfo>
#include <fcntl.h>
#include <mutex>
#include <sqlite3.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace {

const Log logger("defaults");

/// Pages in the write-ahead log from which on it is worth the work to copy them to the file.
constexpr int longLog = 1000;

constexpr char schema[] =
    "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value BLOB NOT NULL) WITHOUT ROWID";
constexpr char readEntry[] = "SELECT value FROM entries WHERE key = ?";
constexpr char writeEntry[] =
    "INSERT INTO entries VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value";
constexpr char removeEntry[] = "DELETE FROM entries WHERE key = ?";
constexpr char listKeys[] =
    "SELECT key FROM entries WHERE key >= ?1 AND substr(key, 1, length(?1)) = ?1 ORDER BY key";

/// Others write for microseconds: looking again soon keeps the wait short, where SQLite's own waits grow to
/// 0.1 s.
int waitForOthers(void*, int waits) {
    std::this_thread::sleep_for(std::chrono::microseconds(200));
    return waits < 10'000;
}

bool isDamage(int result) {
    return result == SQLITE_CORRUPT || result == SQLITE_NOTADB;
}

/// Lets one process at a time decide what to do about a damaged file.
class RepairLock {
public:
    explicit RepairLock(const QString& folder)
        : handle(::open(QFile::encodeName(folder).constData(), O_RDONLY | O_CLOEXEC)) {
        ::flock(handle, LOCK_EX);
    }
    ~RepairLock() { ::close(handle); }
    RepairLock(const RepairLock&) = delete;
    RepairLock& operator=(const RepairLock&) = delete;

private:
    int handle;
};

} // namespace

/// The connection to the file. Errors are logged, not thrown: a preference that can't be kept is no reason to
/// end what the person is doing.
class Defaults::Storage {
public:
    explicit Storage(const QString& file)
        : file(file) {
        try {
            Files::makeFolder(QFileInfo(file).absolutePath());
        } catch (const FileFailure& failure) {
            logger.error("Could not make the folder of the defaults. Error %1", failure.code());
        }
        if (isDamage(open()))
            repair();
    }
    ~Storage() { close(); }

    /// Runs a statement with these texts or data and gives the first column of its rows.
    QList<QByteArray> run(const char* sql, const QByteArray& key, const QByteArray* value = nullptr) {
        const std::lock_guard guard(mutex);
        QList<QByteArray> rows;
        int result = attempt(sql, key, value, rows);
        if (isDamage(result)) {
            repair();
            rows.clear();
            result = attempt(sql, key, value, rows);
        }
        if (result != SQLITE_DONE)
            logger.error("Could not use the defaults. Error %1", result);
        return rows;
    }

private:
    int open() {
        // SQLite gives the files that it puts beside this one the same owner and rights.
        const int made =
            ::open(QFile::encodeName(file).constData(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
        if (made >= 0)
            ::close(made);
        sqlite3_open_v2(file.toUtf8().constData(), &database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX,
                        nullptr);
        sqlite3_busy_handler(database, &waitForOthers, nullptr);
        execute("PRAGMA journal_mode = WAL");
        execute("PRAGMA synchronous = NORMAL");
        sqlite3_wal_hook(database, &Storage::logGrew, this);
        return execute(schema);
    }
    void close() {
        for (const auto& [sql, statement] : statements)
            sqlite3_finalize(statement);
        statements.clear();
        checkpoints.finish();
        sqlite3_close(std::exchange(database, nullptr));
    }

    /// Another process may have done it meanwhile: then its file is whole.
    void repair() {
        close();
        const RepairLock lock(QFileInfo(file).absolutePath());
        if (open() == SQLITE_OK && isWhole())
            return;
        close();
        logger.error("The defaults were damaged and begin anew");
        // The log goes first, or it would be taken for that of the new file.
        for (const auto* part : {"-wal", "-shm", ""})
            ::rename(QFile::encodeName(file + part).constData(),
                     QFile::encodeName(file + ".damaged" + part).constData());
        open();
    }
    bool isWhole() {
        QList<QByteArray> rows;
        return attempt("PRAGMA quick_check", {}, nullptr, rows) == SQLITE_DONE &&
               rows == QList<QByteArray>{"ok"};
    }

    int execute(const char* sql) { return sqlite3_exec(database, sql, nullptr, nullptr, nullptr); }
    int attempt(const char* sql, const QByteArray& key, const QByteArray* value, QList<QByteArray>& rows) {
        auto& statement = statements[sql];
        if (!statement) {
            const int result =
                sqlite3_prepare_v3(database, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
            if (result != SQLITE_OK)
                return result;
        }
        sqlite3_bind_text(statement, 1, key.constData(), int(key.size()), SQLITE_STATIC);
        if (value)
            sqlite3_bind_blob64(statement, 2, value->constData(), sqlite3_uint64(value->size()),
                                SQLITE_STATIC);
        int result;
        while ((result = sqlite3_step(statement)) == SQLITE_ROW)
            rows.append({static_cast<const char*>(sqlite3_column_blob(statement, 0)),
                         sqlite3_column_bytes(statement, 0)});
        sqlite3_reset(statement);
        return result;
    }

    /// Copying the log to the file waits for the disk: not on the thread that writes.
    static int logGrew(void* context, sqlite3*, const char*, int pages) {
        auto* storage = static_cast<Storage*>(context);
        if (pages >= longLog && !storage->copying.exchange(true))
            storage->checkpoints.post([storage] {
                sqlite3* database = nullptr;
                sqlite3_open_v2(storage->file.toUtf8().constData(), &database, SQLITE_OPEN_READWRITE,
                                nullptr);
                // A connection that has read nothing yet knows of no log.
                sqlite3_exec(database, "PRAGMA schema_version; PRAGMA wal_checkpoint", nullptr, nullptr,
                             nullptr);
                sqlite3_close(database);
                storage->copying = false;
            });
        return SQLITE_OK;
    }

    const QString file;
    std::mutex mutex;
    sqlite3* database = nullptr;
    std::map<const char*, sqlite3_stmt*> statements;
    std::atomic<bool> copying = false;
    Worker checkpoints;
};

Defaults& Defaults::standard() {
    static Defaults defaults(Files::applicationSupport() + '/' + bundleIdentifier + "/defaults.sqlite");
    return defaults;
}

Defaults::Defaults(const QString& file)
    : storage(std::make_unique<Storage>(file)) {}

Defaults::~Defaults() = default;

std::optional<QByteArray> Defaults::data(const QString& key) const {
    const auto rows = storage->run(readEntry, key.toUtf8());
    return rows.isEmpty() ? std::nullopt : std::optional(rows.first());
}

void Defaults::setData(const QString& key, const QByteArray& value) {
    storage->run(writeEntry, key.toUtf8(), &value);
}

void Defaults::remove(const QString& key) {
    storage->run(removeEntry, key.toUtf8());
}

QStringList Defaults::keys(const QString& prefix) const {
    QStringList keys;
    for (const auto& key : storage->run(listKeys, prefix.toUtf8()))
        keys.append(QString::fromUtf8(key));
    return keys;
}
