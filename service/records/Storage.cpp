#include "Storage.h"

#include <QFile>
#include <QMetaObject>
#include <sqlite3.h>
#include <stdexcept>

namespace service {

struct Storage::Database {
    explicit Database(const QString& file) {
        check(sqlite3_open(file.toUtf8().constData(), &connection));
        QFile::setPermissions(file, QFile::ReadOwner | QFile::WriteOwner);
        sqlite3_busy_timeout(connection, 2000);
        run("PRAGMA journal_mode = WAL");
        run("PRAGMA synchronous = NORMAL");
        run("CREATE TABLE IF NOT EXISTS records (kind TEXT, id TEXT, record BLOB, PRIMARY KEY (kind, id)) "
            "WITHOUT ROWID");
    }
    ~Database() { sqlite3_close(connection); }

    void check(int code) const {
        if (code != SQLITE_OK && code != SQLITE_ROW && code != SQLITE_DONE)
            throw std::runtime_error(std::string("The service can't use its file: ") +
                                     sqlite3_errmsg(connection));
    }
    void run(const char* statement) { check(sqlite3_exec(connection, statement, nullptr, nullptr, nullptr)); }

    sqlite3* connection = nullptr;
};

namespace {

/// A prepared statement whose parameters are texts or bytes.
class Statement {
public:
    Statement(sqlite3* connection, const char* text) {
        sqlite3_prepare_v2(connection, text, -1, &statement, nullptr);
    }
    ~Statement() { sqlite3_finalize(statement); }

    void bind(int place, const QByteArray& value) {
        sqlite3_bind_text(statement, place, value.constData(), int(value.size()), SQLITE_TRANSIENT);
    }
    int step() { return sqlite3_step(statement); }
    void reset() { sqlite3_reset(statement); }
    QByteArray column(int index) const {
        return {static_cast<const char*>(sqlite3_column_blob(statement, index)),
                sqlite3_column_bytes(statement, index)};
    }

private:
    sqlite3_stmt* statement = nullptr;
};

} // namespace

Storage::Storage(const QString& file) {
    if (!file.isEmpty())
        database = std::make_unique<Database>(file);
}

Storage::~Storage() = default;

void Storage::load(const char* kind, const std::function<void(const QByteArray&)>& take) const {
    if (!database)
        return;
    Statement select(database->connection, "SELECT record FROM records WHERE kind = ?");
    select.bind(1, kind);
    while (select.step() == SQLITE_ROW)
        take(select.column(0));
}

void Storage::changed(const Kind& kind, const QString& id) {
    if (!database)
        return;
    if (dirty.empty())
        QMetaObject::invokeMethod(this, [this] { flush(); }, Qt::QueuedConnection);
    dirty.emplace(&kind, id);
}

void Storage::flush() {
    if (dirty.empty())
        return;
    database->run("BEGIN");
    Statement save(database->connection, "INSERT OR REPLACE INTO records VALUES (?, ?, ?)");
    Statement remove(database->connection, "DELETE FROM records WHERE kind = ? AND id = ?");
    for (const auto& [kind, id] : std::exchange(dirty, {})) {
        const auto record = kind->written(id);
        auto& statement = record ? save : remove;
        statement.bind(1, kind->name());
        statement.bind(2, id.toUtf8());
        if (record)
            statement.bind(3, *record);
        database->check(statement.step());
        statement.reset();
    }
    database->run("COMMIT");
}

} // namespace service
