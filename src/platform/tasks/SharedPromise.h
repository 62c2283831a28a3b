#pragma once

#include "Failure.h"
#include "Task.h"

#include <algorithm>

/// A promise that any number of tasks can wait for: a value that arrives later, from a callback or another
/// task. Copies share the same value.
template <class T>
class SharedPromise {
public:
    SharedPromise()
        : state(std::make_shared<State>()) {}

    bool isResolved() const { return state->result.index() != 0; }
    /// Later values and errors are ignored.
    void resolve(T value) const {
        settle([&](auto& result) { result.template emplace<1>(std::move(value)); });
    }
    /// Converts `Cancelled` to `Interrupted`, because the tasks that wait here weren't cancelled themselves.
    void fail(std::exception_ptr error) const {
        try {
            std::rethrow_exception(error);
        } catch (const Cancelled&) {
            error = std::make_exception_ptr(Interrupted());
        } catch (...) {
        }
        settle([&](auto& result) { result.template emplace<2>(std::move(error)); });
    }

    bool operator==(const SharedPromise&) const = default;

    auto operator co_await() const { return Waiter(state); }

private:
    class Waiter;
    struct State {
        std::variant<std::monostate, T, std::exception_ptr> result;
        std::vector<Waiter*> waiters;
    };

    class Waiter final : public Awaitable {
    public:
        explicit Waiter(std::shared_ptr<State> state)
            : state(std::move(state)) {}
        ~Waiter() override { std::erase(state->waiters, this); }

        bool await_ready() const { return false; }
        T await_resume() {
            throwIfCancelled();
            if (state->result.index() == 2)
                std::rethrow_exception(std::get<2>(state->result));
            return std::get<1>(state->result);
        }
        void wake() { finish(); }

    private:
        void begin() override {
            if (state->result.index() != 0)
                finish();
            else
                state->waiters.push_back(this);
        }

        std::shared_ptr<State> state;
    };

    template <class Set>
    void settle(Set set) const {
        if (isResolved())
            return;
        set(state->result);
        for (auto* waiter : std::exchange(state->waiters, {}))
            waiter->wake();
    }

    std::shared_ptr<State> state;
};

/// Work that several tasks can wait for. It runs as long as a copy of this handle exists. Cancelling one of
/// the waiting tasks affects neither the work nor the others.
template <class T>
class SharedTask {
public:
    SharedTask() = default;
    explicit SharedTask(Task<T> work)
        : state(std::make_shared<State>()) {
        state->running = state->scope.start(run(state, std::move(work)));
    }

    explicit operator bool() const { return state != nullptr; }
    bool operator==(const SharedTask&) const = default;
    void cancel() const {
        if (state)
            state->running.cancel();
    }

    /// The returned task may outlive this handle.
    Task<T> value() const { return wait(state); }

private:
    struct State {
        SharedPromise<T> answer;
        RunningTask running;
        TaskScope scope;
    };

    static Task<T> wait(std::shared_ptr<State> state) { co_return co_await state->answer; }

    static Task<> run(std::weak_ptr<State> weak, Task<T> work) {
        // Holding the whole state would keep the work running after its last handle has been deleted.
        const auto answer = weak.lock()->answer;
        try {
            answer.resolve(co_await std::move(work));
        } catch (...) {
            answer.fail(std::current_exception());
        }
    }

    std::shared_ptr<State> state;
};

/// Runs the tasks concurrently and returns their results in order. The first error, in that order, ends the
/// others.
template <class T>
Task<std::vector<T>> all(std::vector<Task<T>> tasks) {
    std::vector<SharedTask<T>> started;
    for (auto& task : tasks)
        started.emplace_back(std::move(task));
    std::vector<T> results;
    for (const auto& task : started)
        results.push_back(co_await task.value());
    co_return results;
}

/// A task that belongs to a value shown by a view. `run` restarts the task if the value is new, and does
/// nothing if it is the same.
template <class Key>
class KeyedTask {
public:
    template <class Work>
    void run(const Key& key, Work work) {
        if (this->key == key)
            return;
        stop();
        this->key = key;
        running = scope.start(std::move(work));
    }
    void stop() {
        running.reset();
        key.reset();
    }

private:
    std::optional<Key> key;
    RunningTask running;
    TaskScope scope;
};
