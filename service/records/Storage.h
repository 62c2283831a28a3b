#pragma once

#include <QByteArray>
#include <QObject>
#include <QString>
#include <functional>
#include <memory>
#include <set>

namespace service {

/// Stores records in a file, by their kind and id. Changes are written together in the next turn of the event
/// loop, before the response to the request is sent. Without a file, nothing is stored.
class Storage : public QObject {
public:
    /// A kind of records, which converts them to bytes.
    class Kind {
    public:
        virtual ~Kind() = default;
        virtual const char* name() const = 0;
        /// Returns nothing if the record has been removed.
        virtual std::optional<QByteArray> written(const QString& id) const = 0;
    };

    /// Throws std::runtime_error if the file can't be used.
    explicit Storage(const QString& file = {});
    ~Storage() override;

    void load(const char* kind, const std::function<void(const QByteArray& record)>& take) const;
    void changed(const Kind& kind, const QString& id);
    /// Writes all changes. Call this before a `Kind` is destroyed.
    void flush();

private:
    struct Database;
    std::unique_ptr<Database> database;
    std::set<std::pair<const Kind*, QString>> dirty;
};

} // namespace service
