#include "AsyncAction.h"

#include "Failure.h"

AsyncAction::AsyncAction(TaskScope& scope)
    : scope(scope) {
    failed.setBinding([this] { return !error.value().isEmpty(); });
}

void AsyncAction::start(std::function<Task<>()> work) {
    // Set immediately, so that a second click has no effect.
    running = true;
    error = QString();
    task.cancel();
    task = scope.start(run(std::move(work), ++newest));
}

Task<> AsyncAction::run(std::function<Task<>()> work, int number) {
    QString problem;
    try {
        co_await work();
    } catch (const Cancelled&) {
    } catch (const std::exception& failure) {
        problem = describe(failure);
    }
    // A newer attempt has replaced this one.
    if (number != newest)
        co_return;
    error = problem;
    running = false;
}

#include "moc_AsyncAction.cpp"
