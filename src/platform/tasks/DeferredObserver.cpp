#include "DeferredObserver.h"

void DeferredObserver::observe(const std::function<void()>& read) {
    scope.cancelAll();
    // After the first change, Qt evaluates the binding again. It reads nothing then, so it isn't evaluated
    // for further changes.
    changes.setBinding([this, read = &read]() mutable {
        if (const auto* const first = std::exchange(read, nullptr))
            (*first)();
        else
            scope.start(notify());
        return 0;
    });
}

Task<> DeferredObserver::notify() {
    changed();
    co_return;
}
