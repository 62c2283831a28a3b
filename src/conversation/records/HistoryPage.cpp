#include "HistoryPage.h"

#include <QCoreApplication>

namespace {

/// The fields that a placeholder needs, for a message that can't be decoded.
struct MessageIdentity {
    QString messageId;
    QString conversationId;
    qint64 sequenceId;
    std::optional<QString> deletedAt;

    ChatMessage unavailable() const {
        return {.messageId = messageId,
                .conversationId = conversationId,
                .sequenceId = sequenceId,
                .deletedAt = deletedAt,
                .author = {.user = {.displayName = QCoreApplication::translate("Person", "Unknown")},
                           .role = "system"},
                .content = MessageContent::unavailable()};
    }
};
BOOST_DESCRIBE_STRUCT(MessageIdentity, (), (messageId, conversationId, sequenceId, deletedAt))

std::optional<SharedMessage> readMessage(const JsonValue& value, Keys keys) {
    try {
        return fromJson<ChatMessage>(value, keys);
    } catch (const JsonFailure&) {
    }
    try {
        return fromJson<MessageIdentity>(value, keys).unavailable();
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

} // namespace

HistoryPage HistoryPage::including(const HistoryPage& older) const {
    if (historyMembershipId != older.historyMembershipId)
        return *this;
    auto both = messages;
    both.insert(both.end(), older.messages.begin(), older.messages.end());
    return {.messages = std::move(both),
            .hasMore = older.hasMore,
            .cursor = older.cursor,
            .historyClearedSeq = std::max(historyClearedSeq.value_or(0), older.historyClearedSeq.value_or(0)),
            .historyMembershipId = historyMembershipId};
}

HistoryPage JsonCodec<HistoryPage>::read(const JsonValue& value, Keys keys) {
    const JsonReader reader(value, keys);
    const auto elements = reader.value("messages");
    if (!elements.isArray())
        throw JsonFailure("messages", "is not a list");
    HistoryPage page{.hasMore = reader.required<bool>("hasMore"),
                     .cursor = reader.optional<QString>("cursor"),
                     .historyClearedSeq = reader.optional<qint64>("historyClearedSeq"),
                     .historyMembershipId = reader.optional<QString>("historyMembershipId"),
                     .receipt = reader.readable<Delivery>("receipt")};
    page.messages.reserve(elements.size());
    for (const auto element : elements)
        if (auto message = readMessage(element, keys))
            page.messages.push_back(std::move(*message));
    return page;
}

QJsonValue JsonCodec<HistoryPage>::write(const HistoryPage& page, Keys keys) {
    JsonWriter writer(keys);
    writer.set("messages", page.messages);
    writer.set("hasMore", page.hasMore);
    writer.set("cursor", page.cursor);
    writer.set("historyClearedSeq", page.historyClearedSeq);
    writer.set("historyMembershipId", page.historyMembershipId);
    writer.set("receipt", page.receipt);
    return writer.object;
}
