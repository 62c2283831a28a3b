#pragma once

#include "Observed.h"
#include "Task.h"

#include <QtQml/qqmlregistration.h>

/// An action that is started by a button. It runs only once at a time, and provides its error message.
class AsyncAction : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It belongs to a model.")
    DERIVED(bool, running)
    /// The error message of the last attempt, or empty. Views clear it to dismiss the message.
    OBSERVED(QString, error)
    DERIVED(bool, failed)

public:
    explicit AsyncAction(TaskScope& scope);

    /// Does nothing while an attempt is running.
    template <std::invocable Work>
    void begin(Work work) {
        if (!running)
            start(std::function<Task<>()>(std::move(work)));
    }
    /// Cancels the running attempt and starts a new one.
    template <std::invocable Work>
    void restart(Work work) {
        start(std::function<Task<>()>(std::move(work)));
    }
    /// Cancels the attempt without an error message.
    void cancel() { task.cancel(); }

private:
    void start(std::function<Task<>()> work);
    Task<> run(std::function<Task<>()> work, int number);

    TaskScope& scope;
    RunningTask task;
    int newest = 0;
};

/// Declares an `AsyncAction` as a property of a model. It runs in the model's `scope`, which must be the last
/// member: it is destroyed first, and ends the work before the members that the work uses are destroyed.
#define ASYNC_ACTION(name)                                                                                   \
    Q_PROPERTY(AsyncAction* name READ read_##name CONSTANT)                                                  \
public:                                                                                                      \
    AsyncAction* read_##name() {                                                                             \
        return &name;                                                                                        \
    }                                                                                                        \
    AsyncAction name{scope};
