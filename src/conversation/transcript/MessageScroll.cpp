#include "MessageScroll.h"

Task<> MessageScroll::waitUntilStill() {
    while (Clock::now() < settledAt)
        co_await sleepUntil(settledAt);
}
