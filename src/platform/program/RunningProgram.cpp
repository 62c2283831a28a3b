#include "RunningProgram.h"

#include "Clock.h"
#include "Translated.h"

#include <QCoreApplication>
#include <QProcess>
#include <QScopeGuard>
#include <csignal>
#include <linux/close_range.h>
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

/// Goes when the program has ended.
class RunningProgram::Process : public QObject {
public:
    Process(Answer<QByteArray> output, const ProgramCall& call)
        : QObject(call.outlivesUs ? nullptr : qApp)
        , output(std::move(output))
        , keeps(call.keeps) {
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
        if (process.state() == QProcess::NotRunning)
            return;
        if (!call.input.isEmpty()) {
            process.write(call.input);
            process.closeWriteChannel();
        }
        timers.start([this, timeout = call.timeout]() -> Task<> {
            co_await sleepFor(timeout);
            end(ProgramFailure::Reason::timedOut);
        });
    }

    /// With this program.
    ~Process() override {
        process.disconnect(this);
        process.kill();
        process.waitForFinished();
    }

    void end(ProgramFailure::Reason why) {
        if (reason || process.state() == QProcess::NotRunning)
            return;
        reason = why;
        // It may go on writing.
        process.closeReadChannel(QProcess::StandardOutput);
        process.terminate();
        timers.start([this]() -> Task<> {
            co_await sleepFor(grace);
            process.kill();
        });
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
            // What this program was started with, such as the end of a pipe that somebody reads to its end.
            ::close_range(STDERR_FILENO + 1, ~0U, CLOSE_RANGE_CLOEXEC);
            // Ctrl+C in a terminal reaches the whole session.
            if (outlivesUs)
                ::setsid();
            else
                ::prctl(PR_SET_PDEATHSIG, SIGTERM);
        });
    }

    /// Something that it has started may still hold its output: nobody waits for that.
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
        timers.abandonAll();
        keeps.reset();
        // In case that no event loop comes to it any more.
        setParent(qApp);
        deleteLater();
    }

    const Answer<QByteArray> output;
    std::shared_ptr<const void> keeps;
    std::optional<ProgramFailure::Reason> reason;
    QProcess process;
    TaskScope timers;
};

RunningProgram::RunningProgram(const ProgramCall& call)
    : process(new Process(output, call)) {}

void RunningProgram::end() const {
    if (process)
        process->end(ProgramFailure::Reason::failed);
}

Task<QByteArray> runProgram(ProgramCall call) {
    checkCancelled();
    const RunningProgram program(call);
    // Also when the task goes with its object.
    const auto left = qScopeGuard([&] {
        if (!call.outlivesUs)
            program.end();
    });
    try {
        co_return co_await program.output;
    } catch (const Cancelled&) {
        program.end();
        throw;
    }
}
