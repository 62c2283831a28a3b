#pragma once

#include "Task.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>
#include <gtest/gtest.h>
#include <optional>
#include <stdexcept>

/// Processes events until the condition is true. Returns false if that takes too long.
template <std::predicate Condition>
bool waitUntil(Condition holds) {
    const QDeadlineTimer deadline(std::chrono::seconds(30));
    // Wakes the event loop regularly, because some conditions change without an event.
    QTimer pulse;
    pulse.start(std::chrono::milliseconds(10));
    while (!holds()) {
        if (deadline.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // Outside of exec(), processEvents() doesn't delete objects after a call of deleteLater().
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}

#define EVENTUALLY(...) EXPECT_TRUE(waitUntil([&] { return bool(__VA_ARGS__); }))

/// Runs a task in the event loop, and returns its result or throws its error. `meanwhile` is called
/// repeatedly, for example to advance a clock.
template <class T, std::invocable Meanwhile = void(*)()>
T await(Task<T> work, Meanwhile meanwhile = [] {}) {
    std::conditional_t<std::is_void_v<T>, std::monostate, std::optional<T>> result;
    std::exception_ptr error;
    TaskScope scope;
    // Owns the work, so that it is destroyed with this task if it doesn't end.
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
