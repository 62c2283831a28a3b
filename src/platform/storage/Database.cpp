#include "Database.h"

#include "Files.h"

#include <QFile>
#include <QFileInfo>
#include <QUrl>
#include <fcntl.h>
#include <sqlite3.h>
#include <thread>
#include <unistd.h>

namespace {

/// When the write-ahead log has this many pages, they are copied to the file.
constexpr int longLog = 1000;

/// Other connections only hold the lock for microseconds. Retry soon, because SQLite's own delays grow to 0.1
/// s.
int waitForOthers(void*, int waits) {
    std::this_thread::sleep_for(std::chrono::microseconds(200));
    return waits < 10'000;
}

void check(int result) {
    if (result != SQLITE_OK)
        throw DatabaseFailure(result);
}

} // namespace

QString DatabaseFailure::description() const {
    return QString::fromUtf8(sqlite3_errstr(result));
}

bool DatabaseFailure::isDamage() const {
    const int kind = result & 0xff;
    return kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB;
}

Database::Rows::~Rows() {
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
}

bool Database::Rows::next() {
    const int result = sqlite3_step(statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE)
        throw DatabaseFailure(result);
    return result == SQLITE_ROW;
}

bool Database::Rows::isNull(int column) const {
    return sqlite3_column_type(statement, column) == SQLITE_NULL;
}

qint64 Database::Rows::integer(int column) const {
    return sqlite3_column_int64(statement, column);
}

QByteArrayView Database::Rows::data(int column) const {
    const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
    return {bytes, sqlite3_column_bytes(statement, column)};
}

Database::Database(const QString& file, const char* schema)
    : file(file) {
    Files::makeFolder(QFileInfo(file).absolutePath());
    // Create the file first, because SQLite gives its additional files the same owner and permissions.
    const int made = ::open(QFile::encodeName(file).constData(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (made >= 0)
        ::close(made);
    try {
        check(sqlite3_open_v2(file.toUtf8().constData(), &connection,
                              SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr));
        sqlite3_busy_handler(connection, &waitForOthers, nullptr);
        execute("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA foreign_keys = ON");
        sqlite3_wal_hook(connection, &Database::logGrew, this);
        execute(schema);
    } catch (...) {
        sqlite3_close(connection);
        throw;
    }
}

Database::Database(const QString& file)
    : file(file) {
    const auto address = QUrl::fromLocalFile(file).toEncoded() + "?immutable=1";
    const int result = sqlite3_open_v2(address.constData(), &connection,
                                       SQLITE_OPEN_READONLY | SQLITE_OPEN_URI | SQLITE_OPEN_NOMUTEX, nullptr);
    if (result == SQLITE_OK)
        return;
    sqlite3_close(connection);
    throw DatabaseFailure(result);
}

Database::~Database() {
    for (const auto& [sql, statement] : statements)
        sqlite3_finalize(statement);
    checkpoints.finish();
    sqlite3_close(connection);
}

qint64 Database::lastRow() const {
    return sqlite3_last_insert_rowid(connection);
}

int Database::version() {
    auto row = select("PRAGMA user_version");
    return row.next() ? int(row.integer(0)) : 0;
}

void Database::setVersion(int version) {
    execute(("PRAGMA user_version = " + std::to_string(version)).c_str());
}

int Database::changes() const {
    return sqlite3_changes(connection);
}

sqlite3_stmt* Database::prepared(const char* sql) {
    auto& statement = statements[sql];
    if (!statement)
        check(sqlite3_prepare_v3(connection, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
    return statement;
}

void Database::bind(sqlite3_stmt* statement, int parameter, qint64 value) {
    check(sqlite3_bind_int64(statement, parameter, value));
}

void Database::bind(sqlite3_stmt* statement, int parameter, const QString& text) {
    const auto utf8 = text.toUtf8();
    check(sqlite3_bind_text64(statement, parameter, utf8.constData(), sqlite3_uint64(utf8.size()),
                              SQLITE_TRANSIENT, SQLITE_UTF8));
}

void Database::bind(sqlite3_stmt* statement, int parameter, const QByteArray& data) {
    check(sqlite3_bind_blob64(statement, parameter, data.constData(), sqlite3_uint64(data.size()),
                              SQLITE_TRANSIENT));
}

void Database::execute(const char* sql) {
    check(sqlite3_exec(connection, sql, nullptr, nullptr, nullptr));
}

void Database::rollBack() {
    // Some errors have already rolled back the transaction.
    if (!sqlite3_get_autocommit(connection))
        sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

/// Copies a long log to the file on another thread, because that waits for the disk.
int Database::logGrew(void* context, sqlite3*, const char*, int pages) {
    auto* database = static_cast<Database*>(context);
    if (pages >= longLog && !database->copying.exchange(true))
        database->checkpoints.post([database] {
            sqlite3* connection = nullptr;
            sqlite3_open_v2(database->file.toUtf8().constData(), &connection, SQLITE_OPEN_READWRITE, nullptr);
            // A new connection only finds the log after it has read something.
            sqlite3_exec(connection, "PRAGMA schema_version; PRAGMA wal_checkpoint", nullptr, nullptr,
                         nullptr);
            sqlite3_close(connection);
            database->copying = false;
        });
    return SQLITE_OK;
}
