#pragma once

#include "Observed.h"
#include "Task.h"

#include <QtQml/qqmlregistration.h>

/// What a button starts: it runs once at a time, and says what has not worked.
class Attempt : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It belongs to a model.")
    DERIVED(bool, running)
    /// Why the last one has not worked; empty for no reason. Whoever shows it can put it away.
    OBSERVED(QString, error)
    DERIVED(bool, failed)

public:
    explicit Attempt(TaskScope& scope);

    /// Nothing happens while one is running.
    template <std::invocable Work>
    void begin(Work work) {
        if (!running)
            start(std::function<Task<>()>(std::move(work)));
    }
    /// In place of the one that is running.
    template <std::invocable Work>
    void restart(Work work) {
        start(std::function<Task<>()>(std::move(work)));
    }
    /// It ends without an error.
    void cancel() { task.cancel(); }

private:
    void start(std::function<Task<>()> work);
    Task<> run(std::function<Task<>()> work, int number);

    TaskScope& scope;
    RunningTask task;
    int newest = 0;
};

/// An attempt of a model, for views to follow. It runs in the model's `scope`: that one is the last member,
/// so that the work ends before anything goes that it uses.
#define ATTEMPT(name)                                                                                        \
    Q_PROPERTY(Attempt* name READ read_##name CONSTANT)                                                      \
public:                                                                                                      \
    Attempt* read_##name() {                                                                                 \
        return &name;                                                                                        \
    }                                                                                                        \
    Attempt name{scope};
