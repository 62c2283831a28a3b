#pragma once

#include "Task.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>
#include <gtest/gtest.h>
#include <optional>
#include <stdexcept>

/// Lets events happen until the condition holds; false when it does not within half a minute.
template <std::predicate Condition>
bool waitUntil(Condition holds) {
    const QDeadlineTimer deadline(std::chrono::seconds(30));
    // For conditions that change without an event.
    QTimer pulse;
    pulse.start(std::chrono::milliseconds(10));
    while (!holds()) {
        if (deadline.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // Left alone by an event loop that was not entered by exec().
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}

#define EVENTUALLY(...) EXPECT_TRUE(waitUntil([&] { return bool(__VA_ARGS__); }))

/// Runs a task with the event loop, and gives its result or throws its error. `meanwhile` is called again and
/// again, such as to move a clock on.
template <class T, std::invocable Meanwhile = void(*)()>
T await(Task<T> work, Meanwhile meanwhile = [] {}) {
    std::conditional_t<std::is_void_v<T>, std::monostate, std::optional<T>> result;
    std::exception_ptr error;
    TaskScope scope;
    // With the work inside, so that it goes with its task when that does not end.
    const auto running = scope.start([&, work = std::move(work)]() mutable -> Task<> {
        try {
            if constexpr (std::is_void_v<T>)
                co_await std::move(work);
            else
                result.emplace(co_await std::move(work));
        } catch (...) {
            error = std::current_exception();
        }
    });
    if (!waitUntil([&] { return meanwhile(), !running.isRunning(); }))
        throw std::runtime_error("The task did not end.");
    if (error)
        std::rethrow_exception(error);
    if constexpr (!std::is_void_v<T>)
        return std::move(*result);
}
