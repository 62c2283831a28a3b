#include "ChatEvent.h"

#include "ChatMessage.h"
#include "Json.h"

namespace {

std::optional<QString> text(const QJsonValue& value) {
    return value.isString() ? std::optional(value.toString()) : std::nullopt;
}

std::optional<qint64> integer(const QJsonValue& value) {
    // Anything but a whole number gives the default, whatever it is.
    const auto number = value.toInteger(0);
    return number == value.toInteger(1) ? std::optional(number) : std::nullopt;
}

std::shared_ptr<const ChatMessage> row(const QJsonObject& message) {
    try {
        return std::make_shared<ChatMessage>(fromJson<ChatMessage>(message, Keys::snakeCase));
    } catch (const JsonFailure&) {
        return nullptr;
    }
}

} // namespace

ChatEvent::ChatEvent(const QString& type, const QJsonObject& envelope)
    : type(type) {
    if (type == u"call.signal")
        call = PeopleCallSignal::parse(envelope);

    const auto payload = envelope["payload"].isObject() ? envelope["payload"].toObject() : envelope;
    const auto body = payload["message"].isObject() ? payload["message"].toObject() : payload;
    room = text(body.contains("conversation_id") ? body["conversation_id"] : payload["conversation_id"]);
    user = text(payload["user_id"]);
    locationShare = text(payload["share_id"]);
    message = text(body["message_id"]);
    historyClearedSeq = integer(payload["history_cleared_seq"]);
    if (const QUuid id(payload["artifact_id"].toString()); !id.isNull())
        artifact = id;

    const auto content = text(body["content"].toObject()["content_type"]);
    const bool created = type == u"message.created";
    const bool updated = type == u"message.updated";
    approvalChanged = (created || updated) && (content == u"agent_ask" || content == u"agent_ask_answer");
    ordinaryMessage = created && content && content != u"tickle";
    if (created && content == u"tickle")
        tickle = row(body);
    if (updated && content == u"recalled")
        recall = row(body);
}
