#pragma once

#include <QByteArray>
#include <QObject>
#include <QString>
#include <functional>
#include <memory>
#include <set>

namespace service {

/// Keeps records in a file, each under its kind and id. Changes are written together when the event loop
/// turns, which is before the answer to the request that made them leaves. Without a file nothing is kept.
class Storage : public QObject {
public:
    /// One kind of records, which knows how to write them.
    class Kind {
    public:
        virtual ~Kind() = default;
        virtual const char* name() const = 0;
        /// None when the record has been removed.
        virtual std::optional<QByteArray> written(const QString& id) const = 0;
    };

    /// Throws std::runtime_error when the file can't be used.
    explicit Storage(const QString& file = {});
    ~Storage() override;

    void load(const char* kind, const std::function<void(const QByteArray& record)>& take) const;
    void changed(const Kind& kind, const QString& id);
    /// Writes what has changed. To be called before a kind goes.
    void flush();

private:
    struct Database;
    std::unique_ptr<Database> database;
    std::set<std::pair<const Kind*, QString>> dirty;
};

} // namespace service
