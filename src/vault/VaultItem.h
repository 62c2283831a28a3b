#pragma once

#include "VaultKind.h"

/// A record of the vault, as the service keeps it.
struct VaultItem {
    struct Value {
        /// The elements of a list are separated by line breaks.
        QString text;
        bool operator==(const Value&) const = default;
    };

    QString id;
    QString userId;
    VaultKind kind;
    /// The nickname that the user has given the record.
    QString title;
    std::optional<QString> details;
    /// Also contains fields that only other clients use.
    std::map<QString, Value> fields;
    bool operator==(const VaultItem&) const = default;

    /// Returns the line below the title, which never contains a secret.
    QString summary() const;
};
BOOST_DESCRIBE_STRUCT(VaultItem, (), (id, userId, kind, title, details, fields))
template <>
inline constexpr auto jsonNames<VaultItem> = std::to_array<JsonName>({{"details", "notes"}});

template <>
struct JsonCodec<VaultItem::Value> {
    static VaultItem::Value read(const JsonValue& value, Keys keys);
};

/// A page of the list of records.
struct VaultPage {
    std::vector<VaultItem> items;
    bool hasMore;
};
BOOST_DESCRIBE_STRUCT(VaultPage, (), (items, hasMore))
