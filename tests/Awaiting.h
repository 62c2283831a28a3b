#pragma once

#include "Task.h"

#include <QTest>
#include <gtest/gtest.h>

/// Runs a task with the event loop, and gives its result or throws its error.
template <class T>
T await(Task<T> task) {
    using Stored = std::conditional_t<std::is_void_v<T>, std::monostate, T>;
    std::variant<std::monostate, Stored, std::exception_ptr> result;
    TaskScope scope;
    scope.start([&]() -> Task<> {
        try {
            if constexpr (std::is_void_v<T>) {
                co_await std::move(task);
                result.template emplace<1>();
            } else {
                result.template emplace<1>(co_await std::move(task));
            }
        } catch (...) {
            result.template emplace<2>(std::current_exception());
        }
    });
    if (!QTest::qWaitFor([&] { return result.index() != 0; }))
        throw std::runtime_error("The task did not end.");
    if (result.index() == 2)
        std::rethrow_exception(std::get<2>(result));
    if constexpr (!std::is_void_v<T>)
        return std::move(std::get<1>(result));
}

/// Waits until a condition holds.
#define EVENTUALLY(...) EXPECT_TRUE(QTest::qWaitFor([&] { return bool(__VA_ARGS__); }))
