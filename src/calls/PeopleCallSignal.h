#pragma once

#include "Task.h"

#include <QJsonObject>

class ChatEvents;

enum class PeopleCallMode { voice, video };

/// Identifies one device's end of a call.
struct PeopleCallID {
    QString conversationID;
    QString deviceID;
    bool operator==(const PeopleCallID&) const = default;
};

/// A signal between the devices in a call between people, sent over the realtime channel.
struct PeopleCallSignal {
    enum class Kind { join, offer, answer, leave, decline };

    Kind kind;
    PeopleCallID sender;
    QString userID;
    /// Absent if the signal is for all devices of the other person.
    std::optional<QString> toDeviceID;
    std::optional<QString> sdp;
    PeopleCallMode mode = PeopleCallMode::voice;

    bool operator==(const PeopleCallSignal&) const = default;

    /// Returns nothing if the realtime event isn't a valid call signal.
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

/// The name of a signal in messages and in the log.
QString nameOf(PeopleCallSignal::Kind kind);

/// Sends the signal once. Throws if the channel isn't open. Offers and answers also fail if the connection
/// may be dead.
Task<> signal(ChatEvents& events, PeopleCallSignal::Outgoing signal);
