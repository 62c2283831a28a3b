#pragma once

#include "Task.h"

#include <QJsonObject>

class ChatEvents;

enum class PeopleCallMode { voice, video };

/// One device's end of one call.
struct PeopleCallID {
    QString conversationID;
    QString deviceID;
    bool operator==(const PeopleCallID&) const = default;
};

/// What the devices of a call between people tell each other over the realtime channel.
struct PeopleCallSignal {
    enum class Kind { join, offer, answer, leave, decline };

    Kind kind;
    PeopleCallID sender;
    QString userID;
    /// None for every device of the other side.
    std::optional<QString> toDeviceID;
    std::optional<QString> sdp;
    PeopleCallMode mode = PeopleCallMode::voice;

    bool operator==(const PeopleCallSignal&) const = default;

    /// None when the realtime event is no valid call signal.
    static std::optional<PeopleCallSignal> parse(const QJsonObject& envelope);
    struct Outgoing {
        Kind kind{};
        PeopleCallID from;
        std::optional<QString> to;
        std::optional<QString> sdp;
        PeopleCallMode mode = PeopleCallMode::voice;
    };
    static QJsonObject envelope(const Outgoing& signal);
};

/// As it is sent, and stands in the log.
QString nameOf(PeopleCallSignal::Kind kind);

/// Throws when the channel is not open; an offer or an answer also when it may be dead.
Task<> signal(ChatEvents& events, PeopleCallSignal::Outgoing signal);
