#pragma once

#include "Failure.h"
#include "Worker.h"

#include <map>

struct sqlite3;
struct sqlite3_stmt;

/// An error of SQLite, with its result code.
class DatabaseFailure final : public Failure {
public:
    explicit DatabaseFailure(int result)
        : result(result) {}
    QString description() const override;
    int code() const override { return result; }
    /// Whether the file is damaged. Trying again is pointless then, but a new file works.
    bool isDamage() const;

    const int result;
};

/// An SQLite file that several connections and processes can use at the same time. Changes survive a crash of
/// the program. A connection must only be used by one thread at a time.
class Database {
public:
    /// The text of a statement. It can only be a literal, because the prepared statement is cached by its
    /// address: a temporary text could have the address of an earlier one.
    class Literal {
    public:
        consteval Literal(const char* text)
            : text(text) {}

    private:
        friend class Database;
        const char* text;
    };

    /// The rows of a result, one after the other. `data` is only valid until the next row.
    class Rows {
    public:
        ~Rows();
        Rows(const Rows&) = delete;
        Rows& operator=(const Rows&) = delete;

        bool next();
        bool isNull(int column) const;
        qint64 integer(int column) const;
        QByteArrayView data(int column) const;
        QString text(int column) const { return QString::fromUtf8(data(column)); }
        std::optional<QString> optionalText(int column) const {
            return isNull(column) ? std::nullopt : std::optional(text(column));
        }

    private:
        friend class Database;
        explicit Rows(sqlite3_stmt* statement)
            : statement(statement) {}

        sqlite3_stmt* statement;
    };

    /// Creates the file and its folder if they are missing, with access for their owner only. `schema` is
    /// executed each time.
    Database(const QString& file, const char* schema);
    /// Only reads a file, for a disk without enough space for writing. The latest changes may be missing.
    explicit Database(const QString& file);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    /// Executes a statement with values for its parameters.
    template <class... Values>
    Rows select(Literal sql, const Values&... values) {
        auto* statement = prepared(sql.text);
        int parameter = 0;
        (bind(statement, ++parameter, values), ...);
        return Rows(statement);
    }
    /// Returns the number of changed rows.
    template <class... Values>
    int run(Literal sql, const Values&... values) {
        auto rows = select(sql, values...);
        while (rows.next())
            ;
        return changes();
    }
    /// Commits everything that `work` has written, or nothing if it throws.
    template <class Work>
    void transaction(Work work) {
        run("BEGIN IMMEDIATE");
        try {
            work();
            run("COMMIT");
        } catch (...) {
            rollBack();
            throw;
        }
    }
    /// The id of the last inserted row.
    qint64 lastRow() const;
    /// A number that is stored in the file; 0 in a new one.
    int version();
    void setVersion(int version);

private:
    int changes() const;
    sqlite3_stmt* prepared(const char* sql);
    static void bind(sqlite3_stmt* statement, int parameter, qint64 value);
    static void bind(sqlite3_stmt* statement, int parameter, const QString& text);
    static void bind(sqlite3_stmt* statement, int parameter, const QByteArray& data);
    template <class T>
    static void bind(sqlite3_stmt* statement, int parameter, const std::optional<T>& value) {
        // An unbound parameter is NULL.
        if (value)
            bind(statement, parameter, *value);
    }
    void execute(const char* sql);
    void rollBack();
    static int logGrew(void* context, sqlite3*, const char*, int pages);

    const QString file;
    sqlite3* connection = nullptr;
    std::map<const char*, sqlite3_stmt*> statements;
    std::atomic<bool> copying = false;
    Worker checkpoints;
};
