#include "Defaults.h"

#include "Database.h"
#include "Files.h"
#include "Log.h"
#include "SalvagedEntries.h"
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

    /// No value removes the entry.
    void write(const QString& key, const std::optional<QByteArray>& value) {
        const std::lock_guard guard(mutex);
        std::erase_if(unwritten, [&](const Change& change) { return change.key == key; });
        unwritten.push_back({key, value});
        catchUp();
    }

    bool isBehind() {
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

    /// Also where a full disk keeps the file from being opened for writing: what can't be read looks as if it
    /// weren't there, and would be written over.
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
        if (WriteAheadLog(file).isBroken || SalvagedEntries::areHidden(file))
            throw DatabaseFailure(SQLITE_CORRUPT);
        database = std::make_unique<Database>(file, schema);
        return *database;
    }

    /// Another process may have done it meanwhile: then its file is whole.
    void repair() {
        database.reset();
        const RepairLock lock(QFileInfo(file).absolutePath());
        if (isWhole())
            return;
        database.reset();
        // The log goes first, or it would be taken for that of the new file.
        for (const auto* part : {"-wal", "-shm", ""}) {
            QFile::remove(file + ".damaged" + part);
            QFile::rename(file + part, file + ".damaged" + part);
        }
        const SalvagedEntries salvaged(file + ".damaged");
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
    /// What could not be written, as on a full disk, in its order. It holds here and goes with the next
    /// change.
    std::vector<Change> unwritten;
};

Defaults& Defaults::standard() {
    static Defaults defaults(Files::applicationSupport() + '/' + bundleIdentifier + "/defaults.sqlite");
    return defaults;
}

Defaults::Defaults(const QString& file)
    : storage(std::make_unique<Storage>(file)) {}

Defaults::~Defaults() = default;

std::optional<QByteArray> Defaults::data(const QString& key) const {
    return storage->read(key);
}

void Defaults::setData(const QString& key, const QByteArray& value) {
    storage->write(key, value);
}

bool Defaults::isBehind() {
    return storage->isBehind();
}

void Defaults::remove(const QString& key) {
    storage->write(key, std::nullopt);
}

QStringList Defaults::keys(const QString& prefix) const {
    return storage->keys(prefix);
}
