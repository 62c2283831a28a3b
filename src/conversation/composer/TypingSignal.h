#pragma once

#include "Clock.h"

#include <functional>

/// Tells the others in a chat that the user is writing: now and then while letters come, and once when no
/// more do.
class TypingSignal {
public:
    std::function<void(bool active)> send;

    void typed();
    void stop();

private:
    /// When it was last told; none once it is over.
    std::optional<Clock::time_point> told;
    RunningTask pause;
    TaskScope scope;
};
