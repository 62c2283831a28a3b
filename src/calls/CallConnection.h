#pragma once

#include "Clock.h"

/// Whether both sides of a call can hear each other.
struct CallConnection {
    /// How long a lost connection may take to come back.
    static constexpr auto patience = 15s;

    /// An agent listens later than it is connected.
    bool providerReady = true;
    bool connected = false;
    /// While the connection is lost: when the call ends.
    std::optional<Clock::time_point> deadline;

    bool ready() const { return connected && providerReady; }

    /// The connection is lost. Returns the deadline, or none when one is running already: another loss
    /// doesn't prolong it.
    std::optional<Clock::time_point> disconnect(Clock::time_point now) {
        if (deadline)
            return std::nullopt;
        connected = false;
        deadline = now + patience;
        return deadline;
    }
    /// It is there. False when that comes too late.
    bool connect(Clock::time_point now) {
        if (deadline && now >= *deadline)
            return false;
        deadline.reset();
        connected = true;
        return true;
    }
};
