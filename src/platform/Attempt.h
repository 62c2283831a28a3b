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
    /// Of the last one; empty for none.
    DERIVED(QString, error)

public:
    /// Nothing happens while one is running.
    template <std::invocable Work>
    void begin(Work work) {
        if (!running)
            start(std::function<Task<>()>(std::move(work)));
    }
    /// It ends without an error.
    void cancel() { task.cancel(); }

private:
    void start(std::function<Task<>()> work);
    Task<> run(std::function<Task<>()> work);

    RunningTask task;
    TaskScope scope;
};

/// An attempt of a model, for views to follow.
#define ATTEMPT(name)                                                                                        \
    Q_PROPERTY(Attempt* name READ read_##name CONSTANT)                                                      \
public:                                                                                                      \
    Attempt* read_##name() {                                                                                 \
        return &name;                                                                                        \
    }                                                                                                        \
    Attempt name;
