#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <variant>
#include <vector>
#ifndef Q_MOC_RUN // moc stumbles over the standard library's concepts.
#include <concepts>
#include <coroutine>
#endif

/// Thrown by a wait whose task was cancelled, and by nothing else: whoever waits for what others have
/// cancelled gets `Interrupted`. Not a std::exception, so that code that reports errors lets it pass.
struct Cancelled {};

class Wait;

/// One line of work: a coroutine with everything that it awaits in turn. All of them run on the main thread.
class Strand : public std::enable_shared_from_this<Strand> {
public:
    explicit Strand(std::coroutine_handle<> root)
        : root(root) {}
    ~Strand();

    bool isCancelled() const { return cancelled; }
    bool isFinished() const { return !root; }

    /// Ends the present wait with `Cancelled`, and every later one as it begins.
    void cancel();
    /// Ends the work at once; if it is running right now, at its next wait. Nothing of it runs after that.
    void abandon();
    /// Lets the coroutine go on from the event loop, never from inside the caller.
    void schedule(std::coroutine_handle<> next);

    /// The strand that is running now, none outside of tasks.
    static Strand* current();

private:
    friend class Wait;
    void run(std::coroutine_handle<> next);
    void release();

    std::coroutine_handle<> root;
    Wait* waiting = nullptr;
    bool running = false;
    bool cancelled = false;
    bool abandoned = false;
};

/// Runs every task that can go on, and what these wake in turn. For tests and for the end of the program.
void runReadyTasks();

/// Throws `Cancelled` when the running task has been cancelled.
void checkCancelled();

namespace detail {

/// Lets go of an object once no task is at work.
void releaseLater(std::shared_ptr<const void> object);

/// Can be held by the tasks that its functions are.
template <class Object>
concept Holdable = requires(Object& object) { std::shared_ptr<const void>(object.weak_from_this().lock()); };

struct PromiseBase {
    Strand* strand = nullptr;
    std::coroutine_handle<> continuation = std::noop_coroutine();

    PromiseBase() = default;
    PromiseBase(const PromiseBase&) = delete;
    PromiseBase& operator=(const PromiseBase&) = delete;
    // The task that waits for this one may be a function of something that goes with the object.
    ~PromiseBase() {
        if (held.use_count() == 1)
            releaseLater(std::move(held));
    }
    /// A coroutine makes its promise with its object, or else its first argument: that one stays until the
    /// task has ended with all its variables.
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
            // Nobody could hold the object yet in its own constructor.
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

/// Asynchronous work that gives a T or throws. It begins when it is awaited, or when a `TaskScope` starts it.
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

/// What a task waits for at the very end: a timer, a reply, a frame. A subclass begins the wait in `begin`,
/// calls `finish` on the main thread when it is over, and ends what it began in its destructor: a cancelled
/// wait is destroyed early.
class Wait {
public:
    Wait() = default;
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;

    bool await_ready() const { return false; }
    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> caller) {
        return suspend(*caller.promise().strand, caller);
    }

protected:
    virtual ~Wait();
    virtual void begin() = 0;
    void finish();
    /// To be called first by `await_resume`.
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

/// A started task, to cancel it or to ask whether it still runs. An empty one stands for no task.
class RunningTask {
public:
    RunningTask() = default;
    explicit RunningTask(std::weak_ptr<Strand> strand)
        : strand(std::move(strand)) {}

    bool isRunning() const;
    void cancel() const;
    /// Cancels, and forgets the task.
    void reset();
    explicit operator bool() const { return isRunning(); }

private:
    std::weak_ptr<Strand> strand;
};

/// Owns the tasks that an object has started: when the object goes, they go with it.
class TaskScope {
public:
    TaskScope() = default;
    TaskScope(const TaskScope&) = delete;
    TaskScope& operator=(const TaskScope&) = delete;
    ~TaskScope() { abandonAll(); }

    /// The work begins from the event loop, after the caller has gone on. It reports its own errors.
    RunningTask start(Task<> work) { return adopt(guard(std::move(work))); }
    /// For a lambda with captures, which has to live as long as the coroutine that it makes.
    template <std::invocable Work>
    RunningTask start(Work work) {
        return adopt([](Work work) -> Task<> { co_await guard(work()); }(std::move(work)));
    }
    void cancelAll();
    /// Ends them at once: see `Strand::abandon`.
    void abandonAll();

private:
    static Task<> guard(Task<> work);
    RunningTask adopt(Task<> work);

    std::vector<std::shared_ptr<Strand>> strands;
};
