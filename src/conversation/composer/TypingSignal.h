#pragma once

#include "Clock.h"

#include <functional>

/// Notifies the other members of a chat that the user is typing: repeatedly while they type, and once when
/// they stop.
class TypingSignal {
public:
    std::function<void(bool active)> send;

    void typed();
    void stop();

private:
    /// The time of the last notification, or nothing if the user isn't typing.
    std::optional<Clock::time_point> lastNotification;
    RunningTask pause;
    TaskScope scope;
};
