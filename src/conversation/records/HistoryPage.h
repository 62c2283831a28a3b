#pragma once

#include "ChatMessage.h"
#include "Delivery.h"
#include "Shared.h"

/// Messages never change in place, so lists share them instead of copying them.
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

    /// Returns this page followed by an older one, or only this page if the user has rejoined the chat in
    /// between.
    HistoryPage including(const HistoryPage& older) const;
};

/// Messages that can't be decoded become placeholders, if at least their ids are valid.
template <>
struct JsonCodec<HistoryPage> {
    static HistoryPage read(const JsonValue& value, Keys keys);
    static QJsonValue write(const HistoryPage& page, Keys keys);
};
