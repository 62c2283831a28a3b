#include "KeyValueStore.h"

#include "Database.h"
#include "Files.h"
#include "Log.h"
#include "RecoveredEntries.h"
#include "WriteAheadLog.h"

#include <QFile>
#include <QFileInfo>
#include <algorithm>
#include <fcntl.h>
#include <mutex>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>
#include <vector>

namespace {

const Log logger("defaults");

constexpr char schema[] =
    "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value BLOB NOT NULL) WITHOUT ROWID";

/// Lets only one process at a time repair a damaged file.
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

/// The connection to the file. Errors are logged and not thrown: a setting that can't be saved is no reason
/// to interrupt the person.
class KeyValueStore::Storage {
public:
    explicit Storage(const QString& file)
        : file(file) {}

    std::optional<QByteArray> read(const QString& key) {
        const std::lock_guard guard(mutex);
        if (const auto waiting = std::ranges::find(unwritten, key, &Change::key); waiting != unwritten.end())
            return waiting->value;
        std::optional<QByteArray> value;
        look([&](Database& database) {
            if (auto rows = database.select("SELECT value FROM entries WHERE key = ?", key); rows.next())
                value = rows.data(0).toByteArray();
        });
        return value;
    }

    QStringList keys(const QString& prefix) {
        const std::lock_guard guard(mutex);
        QStringList keys;
        look([&](Database& database) {
            auto rows = database.select("SELECT key FROM entries WHERE key >= ?1 AND "
                                        "substr(key, 1, length(?1)) = ?1 ORDER BY key",
                                        prefix);
            for (keys.clear(); rows.next();)
                keys.append(rows.text(0));
        });
        for (const auto& [key, value] : unwritten) {
            keys.removeOne(key);
            if (value && key.startsWith(prefix))
                keys.insert(std::ranges::lower_bound(keys, key), key);
        }
        return keys;
    }

    /// Without a value, the entry is removed.
    void write(const QString& key, const std::optional<QByteArray>& value) {
        const std::lock_guard guard(mutex);
        std::erase_if(unwritten, [&](const Change& change) { return change.key == key; });
        unwritten.push_back({key, value});
        catchUp();
    }

    bool hasUnsavedChanges() {
        const std::lock_guard guard(mutex);
        if (!unwritten.empty())
            catchUp();
        return !unwritten.empty();
    }

private:
    void catchUp() {
        use([this](Database& database) {
            while (!unwritten.empty()) {
                write(database, unwritten.front());
                unwritten.erase(unwritten.begin());
            }
        });
    }

    struct Change {
        QString key;
        std::optional<QByteArray> value;
    };

    static void write(Database& database, const Change& change) {
        if (change.value)
            database.run("INSERT INTO entries VALUES (?, ?) "
                         "ON CONFLICT (key) DO UPDATE SET value = excluded.value",
                         change.key, *change.value);
        else
            database.run("DELETE FROM entries WHERE key = ?", change.key);
    }

    /// Also reads the file if the disk is too full for opening it for writing. Otherwise, its entries would
    /// seem to be missing, and would be overwritten.
    template <class Work>
    void look(Work work) {
        if (use(work) || !QFile::exists(file))
            return;
        try {
            Database reader(file);
            work(reader);
        } catch (const Failure& failure) {
            logger.error("Could not read the defaults. Error %1", failure.code());
        }
    }

    template <class Work>
    bool use(Work work) {
        try {
            try {
                work(opened());
                return true;
            } catch (const DatabaseFailure& failure) {
                if (!failure.isDamage())
                    throw;
            }
            repair();
            work(opened());
            return true;
        } catch (const Failure& failure) {
            logger.error("Could not use the defaults. Error %1", failure.code());
            return false;
        }
    }

    Database& opened() {
        if (database)
            return *database;
        if (WriteAheadLog(file).isBroken || RecoveredEntries::areHidden(file))
            throw DatabaseFailure(SQLITE_CORRUPT);
        database = std::make_unique<Database>(file, schema);
        return *database;
    }

    /// Does nothing if another process has already repaired the file.
    void repair() {
        database.reset();
        const RepairLock lock(QFileInfo(file).absolutePath());
        if (isWhole())
            return;
        database.reset();
        // Rename the log first. If it were left behind, SQLite would use it for the new file.
        for (const auto* part : {"-wal", "-shm", ""}) {
            QFile::remove(file + ".damaged" + part);
            QFile::rename(file + part, file + ".damaged" + part);
        }
        const RecoveredEntries salvaged(file + ".damaged");
        logger.error("The defaults were damaged. %1 entries could be read", salvaged.values.size());
        opened().transaction([&] {
            for (const auto& [key, value] : salvaged.values)
                write(*database, {key, value});
            if (!salvaged.complete)
                write(*database, {lossKey, "true"});
        });
    }
    bool isWhole() {
        try {
            auto rows = opened().select("PRAGMA quick_check");
            return rows.next() && rows.text(0) == u"ok";
        } catch (const DatabaseFailure&) {
            return false;
        }
    }

    const QString file;
    std::mutex mutex;
    std::unique_ptr<Database> database;
    /// Changes that couldn't be written, for example to a full disk, in their order. They are valid in this
    /// process, and are written together with the next change.
    std::vector<Change> unwritten;
};

KeyValueStore& KeyValueStore::standard() {
    static KeyValueStore defaults(Files::applicationSupport() + '/' + bundleIdentifier + "/defaults.sqlite");
    return defaults;
}

KeyValueStore::KeyValueStore(const QString& file)
    : storage(std::make_unique<Storage>(file)) {}

KeyValueStore::~KeyValueStore() = default;

std::optional<QByteArray> KeyValueStore::data(const QString& key) const {
    return storage->read(key);
}

void KeyValueStore::setData(const QString& key, const QByteArray& value) {
    storage->write(key, value);
}

bool KeyValueStore::hasUnsavedChanges() {
    return storage->hasUnsavedChanges();
}

void KeyValueStore::remove(const QString& key) {
    storage->write(key, std::nullopt);
}

QStringList KeyValueStore::keys(const QString& prefix) const {
    return storage->keys(prefix);
}
