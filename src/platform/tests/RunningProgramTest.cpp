#include "RunningProgram.h"

#include "Awaiting.h"
#include "Clock.h"
#include "Files.h"

#include <QElapsedTimer>
#include <QTemporaryDir>
#include <csignal>
#include <unistd.h>

using Reason = ProgramFailure::Reason;

namespace {

class RunningProgramTest : public testing::Test {
protected:
    ProgramCall shell(const QString& script, std::chrono::seconds timeout = 20s) const {
        return {.program = "sh", .arguments = {"-c", script}, .folder = folder.path(), .timeout = timeout};
    }
    static std::optional<Reason> failure(ProgramCall call) {
        try {
            await(runProgram(std::move(call)));
            return std::nullopt;
        } catch (const ProgramFailure& failure) {
            return failure.reason;
        }
    }
    bool wrote(const QString& name) const { return Files::read(folder.filePath(name)).has_value(); }
    /// Whether the process is running whose id is in this file.
    bool runs(const QString& name) const {
        return ::kill(Files::read(folder.filePath(name)).value().trimmed().toInt(), 0) == 0;
    }

    const QTemporaryDir folder;
};

} // namespace

TEST_F(RunningProgramTest, ReturnsTheOutputOfAProgram) {
    auto call = shell("cat; pwd; echo $GIVEN; echo aside >&2");
    call.input = "in\n";
    call.environment.emplace().insert("GIVEN", "word");
    call.environment->insert("PATH", "/usr/bin:/bin");
    EXPECT_EQ(await(runProgram(call)), "in\n" + folder.path().toUtf8() + "\nword\n");
    EXPECT_EQ(await(runProgram(shell("true"))), "");
    // Other files that this program has opened aren't inherited.
    const int open = ::dup(STDOUT_FILENO);
    EXPECT_EQ(await(runProgram(shell(QStringLiteral("[ ! -e /proc/self/fd/%1 ]").arg(open)))), "");
    ::close(open);
    EXPECT_EQ(await(runProgram(shell("head -c 16000000 /dev/zero"))).size(), 16'000'000);
}

TEST_F(RunningProgramTest, ReportsWhyAProgramFailed) {
    EXPECT_EQ(failure(shell("echo {}; exit 1")), Reason::failed);
    EXPECT_EQ(failure(shell("kill -9 $$")), Reason::failed);
    EXPECT_EQ(failure(shell("exec cat /dev/zero")), Reason::flooded);
    EXPECT_EQ(failure({.program = folder.filePath("missing"), .timeout = 20s}), Reason::notStarted);
    EXPECT_EQ(failure({.program = "true", .folder = folder.filePath("missing"), .timeout = 20s}),
              Reason::notStarted);
}

TEST_F(RunningProgramTest, EndsAProgramAfterItsTimeout) {
    EXPECT_EQ(failure(shell("echo $$ >polite; exec sleep 60", 1s)), Reason::timedOut);
    EXPECT_FALSE(runs("polite"));
    EXPECT_EQ(failure(shell("echo $$ >stubborn; trap '' TERM; while :; do sleep 0.1; done", 1s)),
              Reason::timedOut);
    EXPECT_FALSE(runs("stubborn"));
}

TEST_F(RunningProgramTest, DoesNotWaitForChildProcesses) {
    QElapsedTimer timer;
    timer.start();
    EXPECT_EQ(await(runProgram(shell("sleep 20 & echo $! >left; echo done"))), "done\n");
    EXPECT_LT(timer.elapsed(), 10'000);
    EXPECT_TRUE(runs("left"));
    ::kill(Files::read(folder.filePath("left"))->trimmed().toInt(), SIGKILL);
}

TEST_F(RunningProgramTest, CancellingTheTaskEndsTheProgram) {
    auto call = shell("trap 'sleep 0.3; touch ended; exit' TERM; touch begun; while :; do sleep 0.05; done");
    const auto held = std::make_shared<int>();
    call.keeps = held;
    call.detached = true;
    TaskScope scope;
    const auto running = scope.start([call = std::move(call)]() -> Task<> { co_await runProgram(call); });
    EVENTUALLY(wrote("begun"));
    running.cancel();
    EVENTUALLY(!running);
    EXPECT_EQ(held.use_count(), 2);
    EVENTUALLY(held.use_count() == 1);
    EXPECT_TRUE(wrote("ended"));
}

TEST_F(RunningProgramTest, OutlivesItsTaskOnlyIfRequested) {
    for (const bool outlives : {true, false}) {
        const auto ended = outlives ? "finished" : "broken";
        auto call = shell(QStringLiteral("trap 'exit 1' TERM; touch begun; sleep 0.3; touch %1").arg(ended));
        const auto held = std::make_shared<int>();
        call.keeps = held;
        call.detached = outlives;
        {
            TaskScope scope;
            scope.start([call = std::move(call)]() -> Task<> { co_await runProgram(call); });
            EVENTUALLY(wrote("begun"));
            Files::remove(folder.filePath("begun"));
        }
        EVENTUALLY(held.use_count() == 1);
        EXPECT_EQ(wrote(ended), outlives);
    }
}
