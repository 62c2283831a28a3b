#pragma once

#include "Clock.h"

/// Whether both sides of a call can hear each other.
struct CallConnection {
    /// How long a lost connection may take to come back.
    static constexpr auto timeout = 15s;

    /// Whether an agent is ready to listen, which takes longer than the connection. Always true for people.
    bool providerReady = true;
    bool connected = false;
    /// When the call ends if the connection doesn't come back; absent while it isn't lost.
    std::optional<Clock::time_point> deadline;

    bool ready() const { return connected && providerReady; }

    /// Call this when the connection is lost. Returns the deadline, or nothing if there already is one:
    /// losing the connection again doesn't extend it.
    std::optional<Clock::time_point> disconnect(Clock::time_point now) {
        if (deadline)
            return std::nullopt;
        connected = false;
        deadline = now + timeout;
        return deadline;
    }
    /// Call this when the connection is established. Returns false if the deadline has passed.
    bool connect(Clock::time_point now) {
        if (deadline && now >= *deadline)
            return false;
        deadline.reset();
        connected = true;
        return true;
    }
};
