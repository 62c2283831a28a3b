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

/// Programs that write more have gone wrong, and would fill the memory.
constexpr qint64 maxOutput = 16 << 20;
/// The time between SIGTERM and SIGKILL.
constexpr auto grace = 2s;

} // namespace

QString ProgramFailure::description() const {
    return translated("Another program gave no answer.");
}

/// Deletes itself after the program has ended.
class RunningProgram::Process : public QObject {
public:
    Process(SharedPromise<QByteArray> output, const ProgramCall& call)
        : QObject(call.detached ? nullptr : qApp)
        , output(std::move(output))
        , keeps(call.keeps) {
        prepare(call);
        connect(&process, &QProcess::finished, this, [this] { finish(); });
        connect(&process, &QProcess::errorOccurred, this, [this](QProcess::ProcessError error) {
            if (error == QProcess::FailedToStart)
                fail(ProgramFailure::Reason::notStarted);
        });
        connect(&process, &QProcess::readyReadStandardOutput, this, [this] {
            if (process.bytesAvailable() > maxOutput)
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

    /// Kills the other program if it is still running when this one ends.
    ~Process() override {
        process.disconnect(this);
        process.kill();
        process.waitForFinished();
    }

    void end(ProgramFailure::Reason why) {
        if (reason || process.state() == QProcess::NotRunning)
            return;
        reason = why;
        // Ignore everything that the program writes from now on.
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
        process.setChildProcessModifier([detached = call.detached] {
            // Don't pass on other files that this program has inherited. The reader of an inherited pipe, for
            // example, would wait until the other program ends, too.
            ::close_range(STDERR_FILENO + 1, ~0U, CLOSE_RANGE_CLOEXEC);
            // Ctrl+C in a terminal reaches all processes of the session.
            if (detached)
                ::setsid();
            else
                ::prctl(PR_SET_PDEATHSIG, SIGTERM);
        });
    }

    /// Doesn't wait for the end of the output, which child processes of the program may keep open.
    void finish() {
        if (reason || process.exitStatus() != QProcess::NormalExit || process.exitCode() != 0)
            return fail(reason.value_or(ProgramFailure::Reason::failed));
        output.resolve(process.readAllStandardOutput());
        letGo();
    }
    void fail(ProgramFailure::Reason why) {
        output.fail(std::make_exception_ptr(ProgramFailure(why)));
        letGo();
    }
    void letGo() {
        timers.abandonAll();
        keeps.reset();
        // `qApp` deletes the object if no event loop runs any more.
        setParent(qApp);
        deleteLater();
    }

    const SharedPromise<QByteArray> output;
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
    // Also end the program when the task is destroyed before it has finished.
    const auto left = qScopeGuard([&] {
        if (!call.detached)
            program.end();
    });
    try {
        co_return co_await program.output;
    } catch (const Cancelled&) {
        program.end();
        throw;
    }
}
