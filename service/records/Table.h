#pragma once

#include "JsonCodecs.h"
#include "Storage.h"

#include <map>

namespace service {

/// Records with an `id`, in memory and in the storage. Reading gives constant records; whoever changes one
/// asks for it with `edit`, so that no change is lost.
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
    /// It must be there, and stays at its place until it is removed.
    Record& edit(const QString& id) {
        storage.changed(*this, id);
        return records.at(id);
    }
    /// Replaces one with the same id.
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
