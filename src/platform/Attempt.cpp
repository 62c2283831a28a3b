#include "Attempt.h"

#include "Failure.h"

void Attempt::start(std::function<Task<>()> work) {
    // At once, so that a second click finds it running.
    running = true;
    error = QString();
    task = scope.start(run(std::move(work)));
}

Task<> Attempt::run(std::function<Task<>()> work) {
    try {
        co_await work();
    } catch (const Cancelled&) {
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    running = false;
}

#include "moc_Attempt.cpp"
