#pragma once

#include "VaultKind.h"

/// A record of the vault, as the service keeps it.
struct VaultItem {
    struct Value {
        /// The elements of a list stand on lines of their own.
        QString text;
        bool operator==(const Value&) const = default;
    };

    QString id;
    QString userId;
    VaultKind kind;
    /// Its nickname.
    QString title;
    std::optional<QString> details;
    /// Also those that other clients have added.
    std::map<QString, Value> fields;
    bool operator==(const VaultItem&) const = default;

    /// The line below the title, which gives no secret away.
    QString summary() const;
};
BOOST_DESCRIBE_STRUCT(VaultItem, (), (id, userId, kind, title, details, fields))
template <>
inline constexpr auto jsonNames<VaultItem> = std::to_array<JsonName>({{"details", "notes"}});

template <>
struct JsonCodec<VaultItem::Value> {
    static VaultItem::Value read(const JsonValue& value, Keys keys);
};

/// A part of the list of records.
struct VaultPage {
    std::vector<VaultItem> items;
    bool hasMore;
};
BOOST_DESCRIBE_STRUCT(VaultPage, (), (items, hasMore))
