#pragma once

#include "Clock.h"
#include "ReadingPosition.h"

/// How the person has scrolled a view of the chat.
struct MessageScroll {
    /// The first visible message.
    std::optional<ReadingPosition> bookmark;
    /// When the list counts as still again.
    Clock::time_point settledAt = Clock::now();
    /// The person has scrolled since the chat began to open.
    bool scrolled = false;

    void moved() {
        settledAt = Clock::now() + 80ms;
        scrolled = true;
    }
    Task<> waitUntilStill();
};
