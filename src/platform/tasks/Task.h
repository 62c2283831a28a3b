#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <variant>
#include <vector>
#ifndef Q_MOC_RUN // moc can't parse the concepts of the standard library
#include <concepts>
#include <coroutine>
#endif

/// Thrown only by the waits of a cancelled task. A task that waits for work which somebody else has cancelled
/// gets `Interrupted`. Not derived from std::exception, so that code that reports errors doesn't catch it.
struct Cancelled {};

class Awaitable;

/// A coroutine together with everything that it awaits. All strands run on the main thread.
class Strand : public std::enable_shared_from_this<Strand> {
public:
    explicit Strand(std::coroutine_handle<> root)
        : root(root) {}
    ~Strand();

    bool isCancelled() const { return cancelled; }
    bool isFinished() const { return !root; }

    /// Makes the current wait throw `Cancelled`, and every later one as soon as it begins.
    void cancel();
    /// Destroys the coroutine immediately, or at its next wait if it is running right now.
    void abandon();
    /// Resumes the coroutine from the event loop, never directly from the caller.
    void schedule(std::coroutine_handle<> next);

    /// The strand that is running; null outside of tasks.
    static Strand* current();

private:
    friend class Awaitable;
    void run(std::coroutine_handle<> next);
    void release();

    std::coroutine_handle<> root;
    Awaitable* waiting = nullptr;
    bool running = false;
    bool cancelled = false;
    bool abandoned = false;
};

/// Runs all tasks that are ready, and those that they wake, until none is left. For tests and for the end of
/// the program.
void runReadyTasks();

/// Throws `Cancelled` if the running task has been cancelled.
void checkCancelled();

namespace detail {

/// Releases an object from the event loop, when no task is running.
void releaseLater(std::shared_ptr<const void> object);

/// Whether coroutines that are member functions can keep their object alive.
template <class Object>
concept Holdable = requires(Object& object) { std::shared_ptr<const void>(object.weak_from_this().lock()); };

struct PromiseBase {
    Strand* strand = nullptr;
    std::coroutine_handle<> continuation = std::noop_coroutine();

    PromiseBase() = default;
    PromiseBase(const PromiseBase&) = delete;
    PromiseBase& operator=(const PromiseBase&) = delete;
    // Release the object later, because the task that waits for this one may belong to something that would
    // be deleted with it.
    ~PromiseBase() {
        if (held.use_count() == 1)
            releaseLater(std::move(held));
    }
    /// The promise of a coroutine is constructed with `*this` of a member function, or with its first
    /// argument. That object is kept alive until the task has ended and its variables are destroyed.
    template <class First, class... Rest>
    explicit PromiseBase(First& first, Rest&...) {
        if constexpr (Holdable<First>)
            hold = [&first] { return std::shared_ptr<const void>(first.weak_from_this().lock()); };
        else if constexpr (std::is_pointer_v<First>)
            if constexpr (Holdable<std::remove_pointer_t<First>>)
                hold = [object = first] {
                    return object ? std::shared_ptr<const void>(object->weak_from_this().lock()) : nullptr;
                };
        if (hold)
            held = hold();
    }

    struct Initial {
        PromiseBase& promise;
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) noexcept {}
        void await_resume() {
            // This has to wait until the task starts: if it was created by the object's constructor,
            // `weak_from_this` was still empty then.
            if (!promise.held && promise.hold)
                promise.held = promise.hold();
        }
    };
    Initial initial_suspend() noexcept { return {*this}; }

    struct Final {
        bool await_ready() noexcept { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> ended) noexcept {
            return ended.promise().continuation;
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }

private:
    std::function<std::shared_ptr<const void>()> hold;
    std::shared_ptr<const void> held;
};

template <class T>
struct Promise : PromiseBase {
    using PromiseBase::PromiseBase;
    std::variant<std::monostate, T, std::exception_ptr> result;

    void return_value(T value) { result.template emplace<1>(std::move(value)); }
    void unhandled_exception() { result.template emplace<2>(std::current_exception()); }
    T take() {
        if (result.index() == 2)
            std::rethrow_exception(std::get<2>(result));
        return std::move(std::get<1>(result));
    }
};

template <>
struct Promise<void> : PromiseBase {
    using PromiseBase::PromiseBase;
    std::exception_ptr error;

    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
    void take() {
        if (error)
            std::rethrow_exception(error);
    }
};

} // namespace detail

/// A coroutine that returns a T or throws. It starts when it is awaited, or when a `TaskScope` starts it.
template <class T = void>
class [[nodiscard]] Task {
public:
    struct promise_type : detail::Promise<T> {
        using detail::Promise<T>::Promise;
        Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
    };

    Task(Task&& other) noexcept
        : handle(std::exchange(other.handle, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Task() {
        if (handle)
            handle.destroy();
    }

    struct Awaiter {
        std::coroutine_handle<promise_type> handle;
        bool await_ready() { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> caller) {
            handle.promise().strand = caller.promise().strand;
            handle.promise().continuation = caller;
            return handle;
        }
        T await_resume() { return handle.promise().take(); }
    };
    Awaiter operator co_await() && { return Awaiter{handle}; }

private:
    friend class TaskScope;
    explicit Task(std::coroutine_handle<promise_type> handle)
        : handle(handle) {}

    std::coroutine_handle<promise_type> handle;
};

/// Base class of everything that a task can finally wait for: a timer, a response, a frame. A subclass starts
/// the wait in `begin`, and calls `finish` on the main thread when it is over. Its destructor has to clean
/// up, because a cancelled wait is destroyed early.
class Awaitable {
public:
    Awaitable() = default;
    Awaitable(const Awaitable&) = delete;
    Awaitable& operator=(const Awaitable&) = delete;

    bool await_ready() const { return false; }
    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> caller) {
        return suspend(*caller.promise().strand, caller);
    }

protected:
    virtual ~Awaitable();
    virtual void begin() = 0;
    void finish();
    /// `await_resume` must call this first.
    void throwIfCancelled() const {
        if (cancelled)
            throw Cancelled();
    }

private:
    friend class Strand;
    bool suspend(Strand& owner, std::coroutine_handle<> caller);

    Strand* strand = nullptr;
    std::coroutine_handle<> caller;
    bool beginning = false;
    bool cancelled = false;
};

/// A handle to a started task, to cancel it or to check whether it is still running. It may be empty.
class RunningTask {
public:
    RunningTask() = default;
    explicit RunningTask(std::weak_ptr<Strand> strand)
        : strand(std::move(strand)) {}

    bool isRunning() const;
    void cancel() const;
    /// Cancels the task and clears the handle.
    void reset();
    explicit operator bool() const { return isRunning(); }

private:
    std::weak_ptr<Strand> strand;
};

/// Owns the tasks that an object has started, and ends them when the object is deleted.
class TaskScope {
public:
    TaskScope() = default;
    TaskScope(const TaskScope&) = delete;
    TaskScope& operator=(const TaskScope&) = delete;
    ~TaskScope() { abandonAll(); }

    /// Starts the work from the event loop, after the caller has returned. The work must handle its own
    /// errors.
    RunningTask start(Task<> work) { return adopt(guard(std::move(work))); }
    /// For lambdas with captures: keeps the lambda alive as long as its coroutine.
    template <std::invocable Work>
    RunningTask start(Work work) {
        return adopt([](Work work) -> Task<> { co_await guard(work()); }(std::move(work)));
    }
    void cancelAll();
    /// Ends all tasks immediately: see `Strand::abandon`.
    void abandonAll();

private:
    static Task<> guard(Task<> work);
    RunningTask adopt(Task<> work);

    std::vector<std::shared_ptr<Strand>> strands;
};
