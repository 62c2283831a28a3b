#pragma once

#include "ChatMessage.h"
#include "Delivery.h"
#include "Shared.h"

/// Messages are many and never change in place: lists of them share the records.
using SharedMessage = Shared<ChatMessage>;

/// A page of a chat's history, as the service sends it or the local index keeps it.
struct HistoryPage {
    std::vector<SharedMessage> messages;
    /// Older messages exist before this page.
    bool hasMore = false;
    std::optional<QString> cursor;
    std::optional<qint64> historyClearedSeq;
    std::optional<QString> historyMembershipId;
    std::optional<Delivery> receipt;
    bool operator==(const HistoryPage&) const = default;

    /// This page with an older one of the same membership behind it.
    HistoryPage including(const HistoryPage& older) const;
};

/// A message that cannot be read leaves a placeholder, as long as its place is known.
template <>
struct JsonCodec<HistoryPage> {
    static HistoryPage read(const JsonValue& value, Keys keys);
    static QJsonValue write(const HistoryPage& page, Keys keys);
};
