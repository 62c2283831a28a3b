#pragma once

#include "SharedPromise.h"

/// Runs work in a scope and waits for it. Cancelling the waiting task doesn't cancel the work, which belongs
/// to the scope.
template <std::invocable Work>
Task<> startAndWait(TaskScope& scope, Work work) {
    const SharedPromise<std::monostate> done;
    scope.start([work = std::move(work), done]() mutable -> Task<> {
        try {
            co_await work();
            done.resolve({});
        } catch (...) {
            done.fail(std::current_exception());
        }
    });
    co_await done;
}
