#include "Task.h"

#include "Failure.h"

#include <QCoreApplication>
#include <QDebug>
#include <deque>
#include <functional>

namespace {

std::deque<std::function<void()>>& readyQueue() {
    static std::deque<std::function<void()>> queue;
    return queue;
}

Strand* currentStrand = nullptr;
bool wakePosted = false;

void runOne() {
    const auto run = std::move(readyQueue().front());
    readyQueue().pop_front();
    run();
}

void wake() {
    if (wakePosted)
        return;
    wakePosted = true;
    QMetaObject::invokeMethod(
        qApp,
        [] {
            wakePosted = false;
            // Run only the tasks that are ready now. Tasks that keep waking each other would otherwise block
            // painting.
            for (auto count = readyQueue().size(); count > 0 && !readyQueue().empty(); --count)
                runOne();
            if (!readyQueue().empty())
                wake();
        },
        Qt::QueuedConnection);
}

} // namespace

Strand::~Strand() {
    release();
}

Strand* Strand::current() {
    return currentStrand;
}

void Strand::release() {
    if (root)
        std::exchange(root, nullptr).destroy();
}

void Strand::cancel() {
    if (cancelled || !root)
        return;
    cancelled = true;
    if (!waiting)
        return;
    waiting->cancelled = true;
    waiting->finish();
}

void Strand::abandon() {
    cancelled = true;
    abandoned = true;
    if (!running)
        release();
}

void Strand::schedule(std::coroutine_handle<> next) {
    readyQueue().push_back([self = shared_from_this(), next] { self->run(next); });
    wake();
}

void Strand::run(std::coroutine_handle<> next) {
    if (!root)
        return;
    auto* const outer = std::exchange(currentStrand, this);
    running = true;
    next.resume();
    running = false;
    currentStrand = outer;
    if (abandoned || root.done())
        release();
}

void detail::releaseLater(std::shared_ptr<const void> object) {
    readyQueue().push_back([object = std::move(object)] {});
    wake();
}

void runReadyTasks() {
    while (!readyQueue().empty())
        runOne();
}

void checkCancelled() {
    if (currentStrand && currentStrand->isCancelled())
        throw Cancelled();
}

Awaitable::~Awaitable() {
    if (strand && strand->waiting == this)
        strand->waiting = nullptr;
}

bool Awaitable::suspend(Strand& owner, std::coroutine_handle<> caller) {
    strand = &owner;
    this->caller = caller;
    if (owner.abandoned)
        return true;
    if (owner.cancelled) {
        cancelled = true;
        return false;
    }
    owner.waiting = this;
    beginning = true;
    begin();
    beginning = false;
    // `begin` may already have finished the wait, or deleted the object that owns this task.
    return owner.abandoned || owner.waiting == this;
}

void Awaitable::finish() {
    if (!strand || strand->waiting != this)
        return;
    strand->waiting = nullptr;
    if (!beginning)
        strand->schedule(caller);
}

bool RunningTask::isRunning() const {
    const auto alive = strand.lock();
    return alive && !alive->isFinished();
}

void RunningTask::cancel() const {
    if (const auto alive = strand.lock())
        alive->cancel();
}

void RunningTask::reset() {
    cancel();
    strand.reset();
}

void TaskScope::abandonAll() {
    for (const auto& strand : std::exchange(strands, {}))
        strand->abandon();
}

// Catches everything that the work throws.
Task<> TaskScope::guard(Task<> work) {
    try {
        co_await std::move(work);
    } catch (const Cancelled&) {
    } catch (const Interrupted&) {
        // Not an error: the result is no longer needed.
    } catch (const std::exception& error) {
        qCritical("A task ended with an unhandled error: %s", error.what());
    }
}

RunningTask TaskScope::adopt(Task<> work) {
    std::erase_if(strands, [](const auto& strand) { return strand->isFinished(); });
    const auto root = std::exchange(work.handle, nullptr);
    const auto strand = std::make_shared<Strand>(root);
    root.promise().strand = strand.get();
    strands.push_back(strand);
    strand->schedule(root);
    return RunningTask(strand);
}

void TaskScope::cancelAll() {
    for (const auto& strand : std::vector(strands))
        strand->cancel();
}
