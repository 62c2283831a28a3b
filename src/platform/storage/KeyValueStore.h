#pragma once

#include "Json.h"

#include <QByteArray>
#include <QStringList>
#include <memory>
#include <optional>

/// Stores small values under fixed keys: settings, drafts, unsent messages. Writing is fast enough for every
/// keystroke, survives a crash, and is visible to other processes. If the disk is full, changes are valid in
/// this process and written later. Can be used on any thread.
class KeyValueStore {
public:
    /// The current user's file. In tests, it is an empty temporary file.
    static KeyValueStore& standard();

    /// If the file is damaged, it is renamed, and its readable entries are copied to a new one.
    explicit KeyValueStore(const QString& file);
    ~KeyValueStore();

    std::optional<QByteArray> data(const QString& key) const;
    void setData(const QString& key, const QByteArray& value);
    void remove(const QString& key);
    /// Returns the keys that begin with `prefix`, in alphabetical order.
    QStringList keys(const QString& prefix = {}) const;

    /// Returns the value decoded from JSON, or nothing if it is missing or can't be decoded.
    template <class T>
    std::optional<T> value(const QString& key) const {
        const auto stored = data(key);
        if (!stored)
            return std::nullopt;
        try {
            return decodeJson<T>(*stored);
        } catch (const JsonFailure&) {
            return std::nullopt;
        }
    }
    template <class T>
    void setValue(const QString& key, const T& value) {
        setData(key, encodeJson(value));
    }

    /// The key of an entry that is set after a damaged file has lost some entries, until the person knows
    /// about it.
    static constexpr auto lossKey = "entriesWereLost";

    /// Tries again to write pending changes, and returns whether some still don't fit on the disk.
    bool hasUnsavedChanges();

private:
    class Storage;
    std::unique_ptr<Storage> storage;
};
