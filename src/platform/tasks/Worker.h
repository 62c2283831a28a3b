#pragma once

#include "SharedPromise.h"

#include <QThreadPool>
#include <functional>
#include <semaphore>

/// Runs a function on the main thread. Can be called from any thread.
void onMain(std::function<void()> function);

/// Runs work in a background thread, one item after the other, in the order of the calls.
class Worker {
public:
    Worker();
    /// Waits until all work is done.
    ~Worker();

    void post(std::function<void()> work);
    /// Blocks the calling thread until all work so far is done.
    void finish();

    template <class Work>
    auto run(Work work) -> Task<std::invoke_result_t<Work>> {
        return runIn(pool, std::move(work));
    }

    template <class Work>
    static auto runIn(QThreadPool& pool, Work work) -> Task<std::invoke_result_t<Work>> {
        using Result = std::invoke_result_t<Work>;
        using Stored = std::conditional_t<std::is_void_v<Result>, std::monostate, Result>;
        SharedPromise<Stored> answer;
        pool.start([answer, work = std::move(work)]() mutable {
            try {
                if constexpr (std::is_void_v<Result>) {
                    work();
                    onMain([answer] { answer.resolve({}); });
                } else {
                    auto result = std::make_shared<Result>(work());
                    onMain([answer, result] { answer.resolve(std::move(*result)); });
                }
            } catch (...) {
                onMain([answer, error = std::current_exception()] { answer.fail(error); });
            }
        });
        if constexpr (std::is_void_v<Result>)
            co_await answer;
        else
            co_return co_await answer;
    }

private:
    QThreadPool pool;
};

/// Awaits a function that runs on another thread, in parallel with others.
template <class Work>
auto inBackground(Work work) {
    return Worker::runIn(*QThreadPool::globalInstance(), std::move(work));
}
