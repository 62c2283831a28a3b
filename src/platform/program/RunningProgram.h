#pragma once

#include "Answer.h"
#include "Failure.h"

#include <QPointer>
#include <QProcessEnvironment>
#include <chrono>

/// A program that gave no answer.
class ProgramFailure final : public Failure {
public:
    enum class Reason {
        notStarted,
        /// It ended with a status other than 0, or by a signal.
        failed,
        timedOut,
        /// It wrote more than anybody wants to read.
        flooded
    };
    explicit ProgramFailure(Reason reason)
        : reason(reason) {}
    QString description() const override;
    int code() const override { return static_cast<int>(reason); }

    Reason reason;
};

struct ProgramCall {
    /// Its path, or a name to be looked up.
    QString program;
    QStringList arguments;
    QString folder;
    std::optional<QProcessEnvironment> environment;
    QByteArray input;
    std::chrono::seconds timeout;
    /// What it has begun comes to its end even when this program ends before. Others end with it.
    bool outlivesUs = false;
    /// Held until it has really ended: the folder that it works in, for one.
    std::shared_ptr<const void> keeps;
};

/// Another program at work, which is run for what it writes. It goes on when nobody holds this any longer.
class RunningProgram {
public:
    explicit RunningProgram(const ProgramCall& call);

    /// Asks it to end, and makes it when it doesn't. What it has started itself is left alone.
    void end() const;

    /// All that it has written, once it has ended with status 0.
    const Answer<QByteArray> output;

private:
    class Process;
    QPointer<Process> process;
};

/// Runs a program and waits for its output. A task that is cancelled meanwhile takes it along.
Task<QByteArray> runProgram(ProgramCall call);
