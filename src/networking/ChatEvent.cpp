#include "ChatEvent.h"

namespace {

std::optional<QString> text(const QJsonValue& value) {
    return value.isString() ? std::optional(value.toString()) : std::nullopt;
}

} // namespace

std::optional<qint64> wholeNumber(const QJsonValue& value) {
    // toInteger() returns its argument unless the value is a whole number: if two different defaults give the
    // same result, it is one.
    const auto number = value.toInteger(0);
    return number == value.toInteger(1) ? std::optional(number) : std::nullopt;
}

ChatEvent::ChatEvent(const QString& type, const QJsonObject& envelope)
    : type(type)
    , payload(envelope["payload"].isObject() ? envelope["payload"].toObject() : envelope)
    , body(payload["message"].isObject() ? payload["message"].toObject() : payload)
    , envelope(envelope) {
    conversation =
        text(body.contains("conversation_id") ? body["conversation_id"] : payload["conversation_id"]);
    user = text(payload["user_id"]);
    message = text(body["message_id"]);
    historyClearedSeq = wholeNumber(payload["history_cleared_seq"]);
}

std::optional<QString> ChatEvent::contentType() const {
    return text(body["content"].toObject()["content_type"]);
}
