#pragma once

#include "Failure.h"
#include "SharedPromise.h"

#include <QPointer>
#include <QProcessEnvironment>
#include <chrono>

/// Another program couldn't be started, failed or didn't answer.
class ProgramFailure final : public Failure {
public:
    enum class Reason {
        notStarted,
        /// The program has crashed, or its exit status wasn't 0.
        failed,
        timedOut,
        /// The program has written too much.
        flooded
    };
    explicit ProgramFailure(Reason reason)
        : reason(reason) {}
    QString description() const override;
    int code() const override { return static_cast<int>(reason); }

    Reason reason;
};

struct ProgramCall {
    /// A path, or a name to look up in `PATH`.
    QString program;
    QStringList arguments;
    QString folder;
    std::optional<QProcessEnvironment> environment;
    QByteArray input;
    std::chrono::seconds timeout;
    /// Whether the program continues when this one ends. Otherwise, it is ended, too.
    bool detached = false;
    /// Released when the program has really ended: for example, the temporary folder that it uses.
    std::shared_ptr<const void> keeps;
};

/// Runs another program and collects its output. The program continues when this object is deleted.
class RunningProgram {
public:
    explicit RunningProgram(const ProgramCall& call);

    /// Asks the program to end, and kills it if it doesn't. Its own child processes aren't affected.
    void end() const;

    /// The complete output, once the program has ended with status 0.
    const SharedPromise<QByteArray> output;

private:
    class Process;
    QPointer<Process> process;
};

/// Runs a program and returns its output. Cancelling the task ends the program.
Task<QByteArray> runProgram(ProgramCall call);
