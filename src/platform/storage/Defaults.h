#pragma once

#include "Json.h"

#include <QByteArray>
#include <QStringList>
#include <memory>
#include <optional>

/// Small values under fixed keys that outlive the program: preferences, drafts, outboxes. A write is cheap
/// enough for every keystroke, survives a crash, and is seen by a second process at its next read. What a
/// full disk has no room for holds in this program and is written later. Any thread may read and write.
class Defaults {
public:
    /// The file of this program's user. Tests get an empty one of their own.
    static Defaults& standard();

    /// A damaged file is set aside, and what can be read of it goes into a new one.
    explicit Defaults(const QString& file);
    ~Defaults();

    std::optional<QByteArray> data(const QString& key) const;
    void setData(const QString& key, const QByteArray& value);
    void remove(const QString& key);
    /// In the order of their texts.
    QStringList keys(const QString& prefix = {}) const;

    /// The value as JSON; none when there is none or it does not decode.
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

    /// Set while the person doesn't know that some entries were lost with a damaged file.
    static constexpr auto lossKey = "entriesWereLost";

    /// Whether something still waits for room on the disk, after another try to write it.
    bool isBehind();

private:
    class Storage;
    std::unique_ptr<Storage> storage;
};
