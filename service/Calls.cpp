#include "Calls.h"

#include "Areas.h"
#include "Service.h"

#include <set>

namespace service {

namespace {

void require(bool condition, const QString& problem) {
    if (!condition)
        throw Refusal{400, problem};
}

void check(const CallSignal& call) {
    const std::set<QString> known{"join", "offer", "answer", "leave", "decline"};
    require(known.contains(call.signal), "Unknown signal: " + call.signal);
    require(!call.deviceId.isEmpty() && call.deviceId.size() <= 64, "device_id must have 1 to 64 characters");
    require(call.toDeviceId || call.signal == "join" || call.signal == "leave", "to_device_id is missing");
    require(!call.toDeviceId || (!call.toDeviceId->isEmpty() && call.toDeviceId->size() <= 64),
            "to_device_id must have 1 to 64 characters");
    const bool describes = call.signal == "offer" || call.signal == "answer";
    require(!describes || (call.sdp && !call.sdp->isEmpty() && call.sdp->toUtf8().size() <= 65536),
            "sdp must have 1 to 65536 bytes");
}

} // namespace

QJsonObject callContent(bool isVideo, const QString& outcome, std::optional<qint64> seconds) {
    QJsonObject data{{"call_type", isVideo ? "video" : "voice"}, {"outcome", outcome}};
    if (seconds)
        data["duration_seconds"] = *seconds;
    return {{"content_type", "activity"},
            {"event_type", "people_call_ended"},
            {"activity_text", isVideo ? "Video call" : "Voice call"},
            {"data", data}};
}

Calls::Calls(World& world, Hub& hub, Chats& chats, const Contacts& contacts)
    : world(world)
    , hub(hub)
    , chats(chats)
    , contacts(contacts) {
    hub.onCallSignal = [this](const QString& account, const QJsonObject& payload, const Channel& sender) {
        relaySignal(account, bodyOf<CallSignal>(payload), &sender);
    };
    pulse.callOnTimeout([this] { endAbandonedCalls(); });
}

void Calls::relaySignal(const QString& account, const CallSignal& signal, const Channel* sender) {
    const auto& chat = chats.chat(signal.conversationId, account);
    for (const auto& member : chat.members) {
        require(!chat.isGroup() && !world.accounts.find(member.account)->isAgent(),
                "Calls are made between two people.");
        if (signal.signal == "join" && contacts.isBlocked(account, member.account))
            throw Refusal{403, "You can’t call each other."};
    }
    check(signal);
    follow(chat, account, signal);
    notifyMembers(chat, account, signal, sender);
}

void Calls::notifyMembers(const Chat& chat, const QString& account, const CallSignal& signal,
                          const Channel* sender) {
    std::vector<QString> accounts;
    for (const auto& member : chat.members)
        accounts.push_back(member.account);
    auto payload = toJson(signal, Keys::snakeCase).toObject();
    payload["user_id"] = account;
    // Also notifies the sender's own other devices, so that they stop ringing.
    hub.sendEvent(accounts, "call.signal", payload, sender);
    if (onSignal)
        onSignal(chat, account, signal);
}

void Calls::follow(const Chat& chat, const QString& account, const CallSignal& signal) {
    auto& call = calls[chat.id];
    const bool isKnown = signal.deviceId == call.device || signal.deviceId == call.other;
    if (call.caller.isEmpty() || call.hasEnded) {
        if (signal.signal != "join" || signal.toDeviceId || isKnown)
            return;
        call = {.caller = account,
                .device = signal.deviceId,
                .isVideo = signal.callType == "video",
                .heard = world.now()};
        pulse.start(timeout / 4);
        return;
    }
    const bool isCaller = account == call.caller;
    if (signal.signal == "join" && !isCaller && call.other.isEmpty())
        call.other = signal.deviceId;
    // If several devices have answered, the one that takes part in this exchange gets the call.
    if (signal.signal == "offer" || signal.signal == "answer")
        call.other = isCaller ? *signal.toDeviceId : signal.deviceId;
    if (signal.signal == "answer" && !call.connected)
        call.connected = world.now();
    if (isKnown)
        call.heard = world.now();
    if (signal.signal == "leave" && isKnown)
        end(chat, call.other.isEmpty() ? "missed" : "answered");
    else if (signal.signal == "decline" && signal.toDeviceId == call.device && call.other.isEmpty())
        end(chat, "declined");
}

void Calls::end(const Chat& chat, const QString& outcome) {
    auto& call = calls[chat.id];
    call.hasEnded = true;
    const auto seconds =
        call.connected ? std::optional(call.connected->secsTo(call.heard)) : std::optional<qint64>();
    // A missed call counts as unread, like a message.
    chats.post(chat, {.author = call.caller,
                      .content = callContent(call.isVideo, outcome, seconds),
                      .role = outcome == "missed" ? "user" : "system"});
}

void Calls::endAbandonedCalls() {
    bool isBusy = false;
    for (auto& [id, call] : calls) {
        if (call.hasEnded || call.caller.isEmpty())
            continue;
        isBusy = true;
        const auto& chat = *world.chats.find(id);
        const bool isThere = std::ranges::any_of(
            chat.members, [&](const Member& member) { return !hub.channels(member.account).empty(); });
        // Devices send no further signals while people are talking.
        if (!call.other.isEmpty() && isThere)
            call.heard = world.now();
        if (call.heard.msecsTo(world.now()) < timeout.count())
            continue;
        end(chat, call.other.isEmpty() ? "missed" : "answered");
        notifyMembers(chat, call.caller, {.conversationId = id, .signal = "leave", .deviceId = call.device});
    }
    if (!isBusy)
        pulse.stop();
}

bool Calls::isRinging(const QString& chat, const QString& caller, const QString& device) const {
    const auto call = calls.find(chat);
    return call != calls.end() && !call->second.hasEnded && call->second.other.isEmpty() &&
           call->second.caller == caller && call->second.device == device;
}

void serveCalls(Service& service) {
    service.api.route("GET", "/me/feature-flags", [](const Call&) {
        return QJsonObject{{"flags", QJsonObject{{"people_voice_calls", true}}}};
    });
    // No ICE servers are needed, because all devices are on the same computer.
    service.api.route("GET", "/calls/ice-servers",
                      [](const Call&) { return QJsonObject{{"ice_servers", QJsonArray()}}; });
    service.api.route("GET", "/calls/invitation", [&](const Call& call) {
        const auto& chat = service.chats.chat(call.parameter("conversation_id"), call.caller.id);
        return QJsonObject{{"ringing", service.calls.isRinging(chat.id, call.parameter("caller_id"),
                                                               call.parameter("device_id"))}};
    });
}

} // namespace service
