#pragma once

#include "Clock.h"
#include "ReadingPosition.h"

/// How the message list of one screen moves under the reader's hand.
struct MessageScroll {
    /// The message at the top of what is seen.
    std::optional<ReadingPosition> bookmark;
    /// From when on the list counts as still.
    Clock::time_point settledAt = Clock::now();
    /// The reader has scrolled since the chat began to open.
    bool scrolled = false;

    void moved() {
        settledAt = Clock::now() + 80ms;
        scrolled = true;
    }
    Task<> waitUntilStill();
};
