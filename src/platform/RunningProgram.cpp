#include "RunningProgram.h"

#include "Belongings.h"
#include "Clock.h"
#include "Translated.h"

#include <QProcess>
#include <QScopeGuard>
#include <csignal>
#include <sys/prctl.h>
#include <unistd.h>

namespace {

/// A program that writes more has gone wrong, and would take all the memory.
constexpr qint64 mostOutput = 16 << 20;
/// Between asking a program to end and making it.
constexpr auto grace = 2s;

} // namespace

QString ProgramFailure::description() const {
    return translated("Another program gave no answer.");
}

/// Holds itself until the program has ended.
class RunningProgram::Process : public QObject, public std::enable_shared_from_this<Process> {
public:
    explicit Process(Answer<QByteArray> output)
        : output(std::move(output)) {}

    void start(const ProgramCall& call) {
        self = shared_from_this();
        keeps = call.keeps;
        prepare(call);
        connect(&process, &QProcess::finished, this, [this] { finish(); });
        connect(&process, &QProcess::errorOccurred, this, [this](QProcess::ProcessError error) {
            if (error == QProcess::FailedToStart)
                fail(ProgramFailure::Reason::notStarted);
        });
        connect(&process, &QProcess::readyReadStandardOutput, this, [this] {
            if (process.bytesAvailable() > mostOutput)
                end(ProgramFailure::Reason::flooded);
        });
        process.start(call.program, call.arguments);
        if (!self)
            return;
        scope.start(limit(call.timeout));
        if (!call.input.isEmpty()) {
            process.write(call.input);
            process.closeWriteChannel();
        }
    }

    void end(ProgramFailure::Reason why) {
        if (!self || reason)
            return;
        reason = why;
        // It may go on writing.
        process.closeReadChannel(QProcess::StandardOutput);
        process.terminate();
        scope.start(insist());
    }

private:
    void prepare(const ProgramCall& call) {
        process.setWorkingDirectory(call.folder);
        if (call.environment)
            process.setProcessEnvironment(*call.environment);
        process.setStandardErrorFile(QProcess::nullDevice());
        if (call.input.isEmpty())
            process.setStandardInputFile(QProcess::nullDevice());
        process.setChildProcessModifier([outlivesUs = call.outlivesUs] {
            // Ctrl+C in a terminal goes to the whole session.
            if (outlivesUs)
                ::setsid();
            else
                ::prctl(PR_SET_PDEATHSIG, SIGTERM);
        });
    }

    Task<> limit(std::chrono::seconds timeout) {
        co_await sleepFor(timeout);
        end(ProgramFailure::Reason::timedOut);
    }
    Task<> insist() {
        co_await sleepFor(grace);
        process.kill();
    }

    /// Something that it has started may still hold its output: that is not waited for.
    void finish() {
        if (reason || process.exitStatus() != QProcess::NormalExit || process.exitCode() != 0)
            return fail(reason.value_or(ProgramFailure::Reason::failed));
        output.give(process.readAllStandardOutput());
        letGo();
    }
    void fail(ProgramFailure::Reason why) {
        output.fail(std::make_exception_ptr(ProgramFailure(why)));
        letGo();
    }
    void letGo() {
        scope.cancelAll();
        keeps.reset();
        self.reset();
    }

    const Answer<QByteArray> output;
    std::optional<ProgramFailure::Reason> reason;
    std::shared_ptr<const void> keeps;
    std::shared_ptr<Process> self;
    QProcess process;
    TaskScope scope;
};

RunningProgram::RunningProgram(ProgramCall call)
    : process(makeForViews<Process>(output)) {
    process->start(call);
}

void RunningProgram::end() const {
    process->end(ProgramFailure::Reason::failed);
}

Task<QByteArray> runProgram(ProgramCall call) {
    checkCancelled();
    const bool outlivesUs = call.outlivesUs;
    const RunningProgram program(std::move(call));
    // Also when the task goes with its object.
    const auto left = qScopeGuard([&] {
        if (!outlivesUs)
            program.end();
    });
    try {
        co_return co_await program.output;
    } catch (const Cancelled&) {
        program.end();
        throw;
    }
}
