#pragma once

#include "JsonCodecs.h"
#include "Storage.h"

#include <map>

namespace service {

/// Records with an `id`, in memory and in the storage. Use `edit` to change a record, otherwise the change
/// isn't stored.
template <class Record>
class Table final : private Storage::Kind {
public:
    Table(Storage& storage, const char* kind)
        : storage(storage)
        , kind(kind) {
        storage.load(kind, [this](const QByteArray& text) {
            auto record = decodeJson<Record>(text);
            const auto id = record.id;
            records.emplace(id, std::move(record));
        });
    }

    const Record* find(const QString& id) const {
        const auto found = records.find(id);
        return found == records.end() ? nullptr : &found->second;
    }
    /// The record must exist. The reference is valid until the record is removed.
    Record& edit(const QString& id) {
        storage.changed(*this, id);
        return records.at(id);
    }
    /// Replaces an existing record with the same id.
    Record& add(Record record) {
        const auto id = record.id;
        storage.changed(*this, id);
        return records.insert_or_assign(id, std::move(record)).first->second;
    }
    void remove(const QString& id) {
        if (records.erase(id))
            storage.changed(*this, id);
    }

    auto begin() const { return records.begin(); }
    auto end() const { return records.end(); }
    size_t size() const { return records.size(); }

private:
    const char* name() const override { return kind; }
    std::optional<QByteArray> written(const QString& id) const override {
        const auto* record = find(id);
        return record ? std::optional(encodeJson(*record)) : std::nullopt;
    }

    Storage& storage;
    const char* kind;
    std::map<QString, Record> records;
};

} // namespace service
