#include "Follower.h"

void Follower::follow(const std::function<void()>& read) {
    scope.cancelAll();
    // Evaluated again, the binding reads nothing, and so hears of no further change.
    changes.setBinding([this, read = &read]() mutable {
        if (const auto* const first = std::exchange(read, nullptr))
            (*first)();
        else
            scope.start(tell());
        return 0;
    });
}

Task<> Follower::tell() {
    changed();
    co_return;
}
