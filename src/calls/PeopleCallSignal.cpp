#include "PeopleCallSignal.h"

#include "ChatEvents.h"
#include "Clock.h"

#include <QUuid>
#include <array>

namespace {

constexpr std::array kinds = {"join", "offer", "answer", "leave", "decline"};
constexpr qsizetype maxDeviceIDLength = 64;
constexpr qsizetype maxSDPLength = 65536;

QString newID() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

bool isDeviceID(const QJsonValue& value) {
    return !value.toString().isEmpty() && value.toString().size() <= maxDeviceIDLength;
}

} // namespace

std::optional<PeopleCallSignal> PeopleCallSignal::parse(const QJsonObject& envelope) {
    const auto payload = envelope["payload"].toObject();
    const auto kind = std::ranges::find(kinds, payload["signal"].toString());
    if (envelope["kind"] != QJsonValue("event") || envelope["type"] != QJsonValue("call.signal") ||
        kind == kinds.end() || payload["conversation_id"].toString().isEmpty() ||
        payload["user_id"].toString().isEmpty() || !isDeviceID(payload["device_id"]) ||
        (payload.contains("to_device_id") && !isDeviceID(payload["to_device_id"])))
        return std::nullopt;

    PeopleCallSignal signal{
        .kind = Kind(kind - kinds.begin()),
        .sender = {payload["conversation_id"].toString(), payload["device_id"].toString()},
        .userID = payload["user_id"].toString(),
        .mode = payload["call_type"] == QJsonValue("video") ? PeopleCallMode::video : PeopleCallMode::voice,
    };
    if (payload.contains("to_device_id"))
        signal.toDeviceID = payload["to_device_id"].toString();
    if (payload["sdp"].isString())
        signal.sdp = payload["sdp"].toString();

    const bool carriesSDP = signal.kind == Kind::offer || signal.kind == Kind::answer;
    if ((carriesSDP || signal.kind == Kind::decline) && !signal.toDeviceID)
        return std::nullopt;
    if (carriesSDP && (!signal.sdp || signal.sdp->isEmpty() || signal.sdp->toUtf8().size() > maxSDPLength))
        return std::nullopt;
    return signal;
}

QJsonObject PeopleCallSignal::envelope(const Outgoing& signal) {
    QJsonObject payload{{"conversation_id", signal.from.conversationID},
                        {"signal", kinds[int(signal.kind)]},
                        {"device_id", signal.from.deviceID}};
    if (signal.to)
        payload["to_device_id"] = *signal.to;
    if (signal.sdp)
        payload["sdp"] = *signal.sdp;
    if (signal.kind == Kind::join)
        payload["call_type"] = signal.mode == PeopleCallMode::video ? "video" : "voice";
    return {{"v", 1},
            {"id", newID()},
            {"kind", "event"},
            {"type", "call.signal"},
            {"ts", Clock::date().toString("yyyy-MM-ddTHH:mm:ssZ")},
            {"request_id", newID()},
            {"target", QJsonObject{{"conversation_id", signal.from.conversationID}}},
            {"payload", payload}};
}

QString nameOf(PeopleCallSignal::Kind kind) {
    return kinds[int(kind)];
}

Task<> signal(ChatEvents& events, PeopleCallSignal::Outgoing signal) {
    using enum PeopleCallSignal::Kind;
    if (events.isOpen() && events.isProbing() && (signal.kind == offer || signal.kind == answer))
        throw TransportFailure(TransportFailure::Reason::connectionLost);
    co_await events.sendEnvelope(PeopleCallSignal::envelope(signal));
}
