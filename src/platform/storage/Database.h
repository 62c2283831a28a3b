#pragma once

#include "Failure.h"
#include "Worker.h"

#include <map>

struct sqlite3;
struct sqlite3_stmt;

/// What SQLite reports; the code is its own.
class DatabaseFailure final : public Failure {
public:
    explicit DatabaseFailure(int result)
        : result(result) {}
    QString description() const override;
    int code() const override { return result; }
    /// The file itself is broken: another try won't help, a new file will.
    bool isDamage() const;

    const int result;
};

/// An SQLite file that several connections and processes may use at the same time. What was written survives
/// the end of the program at any moment. A connection serves one thread at a time.
class Database {
public:
    /// The rows of a statement, one after the other. Texts and data end with the row.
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

    /// Makes the file when there is none, for its owner only, and its folder. The schema runs at every
    /// opening.
    Database(const QString& file, const char* schema);
    /// Only to read a file, where the disk has no room for what belongs to writing. Its last changes may be
    /// missing.
    explicit Database(const QString& file);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    /// Runs a literal, which is prepared once, with values for its parameters.
    template <class... Values>
    Rows select(const char* sql, const Values&... values) {
        auto* statement = prepared(sql);
        int parameter = 0;
        (bind(statement, ++parameter, values), ...);
        return Rows(statement);
    }
    /// Gives the number of rows that it changed.
    template <class... Values>
    int run(const char* sql, const Values&... values) {
        auto rows = select(sql, values...);
        while (rows.next())
            ;
        return changes();
    }
    /// All that the work writes, or nothing when it throws.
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
