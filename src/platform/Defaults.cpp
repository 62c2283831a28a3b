#include "Defaults.h"

#include "Database.h"
#include "Files.h"
#include "Log.h"

#include <QFile>
#include <QFileInfo>
#include <fcntl.h>
#include <mutex>
#include <sys/file.h>
#include <unistd.h>

namespace {

const Log logger("defaults");

constexpr char schema[] =
    "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value BLOB NOT NULL) WITHOUT ROWID";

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
        : file(file) {}

    /// Runs a statement and gives the first column of its rows.
    template <class... Values>
    QList<QByteArray> run(const char* sql, const Values&... values) {
        const std::lock_guard guard(mutex);
        try {
            try {
                return attempt(sql, values...);
            } catch (const DatabaseFailure& failure) {
                if (!failure.isDamage())
                    throw;
            }
            repair();
            return attempt(sql, values...);
        } catch (const Failure& failure) {
            logger.error("Could not use the defaults. Error %1", failure.code());
            return {};
        }
    }

private:
    template <class... Values>
    QList<QByteArray> attempt(const char* sql, const Values&... values) {
        if (!database)
            database = std::make_unique<Database>(file, schema);
        QList<QByteArray> column;
        for (auto rows = database->select(sql, values...); rows.next();)
            column.append(rows.data(0).toByteArray());
        return column;
    }

    /// Another process may have done it meanwhile: then its file is whole.
    void repair() {
        database.reset();
        const RepairLock lock(QFileInfo(file).absolutePath());
        if (isWhole())
            return;
        database.reset();
        logger.error("The defaults were damaged and begin anew");
        // The log goes first, or it would be taken for that of the new file.
        for (const auto* part : {"-wal", "-shm", ""})
            ::rename(QFile::encodeName(file + part).constData(),
                     QFile::encodeName(file + ".damaged" + part).constData());
    }
    bool isWhole() {
        try {
            return attempt("PRAGMA quick_check") == QList<QByteArray>{"ok"};
        } catch (const DatabaseFailure&) {
            return false;
        }
    }

    const QString file;
    std::mutex mutex;
    std::unique_ptr<Database> database;
};

Defaults& Defaults::standard() {
    static Defaults defaults(Files::applicationSupport() + '/' + bundleIdentifier + "/defaults.sqlite");
    return defaults;
}

Defaults::Defaults(const QString& file)
    : storage(std::make_unique<Storage>(file)) {}

Defaults::~Defaults() = default;

std::optional<QByteArray> Defaults::data(const QString& key) const {
    const auto rows = storage->run("SELECT value FROM entries WHERE key = ?", key);
    return rows.isEmpty() ? std::nullopt : std::optional(rows.first());
}

void Defaults::setData(const QString& key, const QByteArray& value) {
    storage->run("INSERT INTO entries VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value",
                 key, value);
}

void Defaults::remove(const QString& key) {
    storage->run("DELETE FROM entries WHERE key = ?", key);
}

QStringList Defaults::keys(const QString& prefix) const {
    QStringList keys;
    for (const auto& key : storage->run(
             "SELECT key FROM entries WHERE key >= ?1 AND substr(key, 1, length(?1)) = ?1 ORDER BY key",
             prefix))
        keys.append(QString::fromUtf8(key));
    return keys;
}
