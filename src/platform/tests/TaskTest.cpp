#include "Clock.h"
#include "SharedPromise.h"
#include "SleepUntil.h"
#include "Worker.h"

#include <QCoreApplication>
#include <QScopeGuard>
#include <gtest/gtest.h>
#include <thread>

namespace {

class Model {
public:
    Task<> tick(int& ticks) {
        while (true) {
            co_await sleepFor(1s);
            ++ticks;
            ++own;
            if (onTick)
                onTick();
        }
    }
    int own = 0;
    std::function<void()> onTick;
    TaskScope scope;
};

Task<int> failing() {
    co_await sleepFor(1s);
    throw std::runtime_error("broken");
}

Task<int> number(int value, Clock::duration delay) {
    co_await sleepFor(delay);
    co_return value;
}

} // namespace

TEST(Task, EndsWhenItsModelIsDeleted) {
    ManualClock clock;
    int ticks = 0;
    auto model = std::make_unique<Model>();
    model->scope.start(model->tick(ticks));
    clock.advance(2s);
    model.reset();
    clock.advance(5s);
    EXPECT_EQ(ticks, 2);
}

TEST(Task, EndsAtItsNextWaitWhenItDestroysItsOwnModel) {
    ManualClock clock;
    int ticks = 0;
    auto model = std::make_unique<Model>();
    model->onTick = [&] { model.reset(); };
    model->scope.start(model->tick(ticks));
    clock.advance(5s);
    EXPECT_EQ(ticks, 1);
}

TEST(Task, CancelEndsTheWaitAndEveryLaterOne) {
    ManualClock clock;
    TaskScope scope;
    std::string log;
    const auto task = scope.start([](std::string& log) -> Task<> {
        try {
            co_await sleepFor(10s);
        } catch (const Cancelled&) {
            log += "cancelled ";
        }
        try {
            co_await sleepFor(0s);
        } catch (const Cancelled&) {
            log += "again";
        }
    }(log));
    clock.advance(1s);
    task.cancel();
    EXPECT_EQ(log, ""); // a task never continues within the caller
    runReadyTasks();
    EXPECT_EQ(log, "cancelled again");
    EXPECT_FALSE(task.isRunning());
}

TEST(Task, CanBeCancelledJustAfterItsTimerHasFired) {
    ManualClock clock;
    TaskScope scope;
    bool wentOn = false;
    RunningTask other;
    scope.start([&]() -> Task<> {
        co_await sleepFor(1s);
        other.cancel();
    });
    other = scope.start([&]() -> Task<> {
        co_await sleepFor(1s);
        wentOn = true;
    });
    clock.advance(1s);
    EXPECT_FALSE(wentOn);
}

TEST(Task, KeepsAnAnswerThatArrivedBeforeTheCancel) {
    ManualClock clock;
    TaskScope scope;
    SharedPromise<int> answer;
    int received = 0;
    const auto task = scope.start([](SharedPromise<int> answer, int& received) -> Task<> {
        received = co_await answer;
    }(answer, received));
    clock.advance(1s);
    answer.resolve(7);
    task.cancel();
    runReadyTasks();
    EXPECT_EQ(received, 7);

    SharedPromise<int> late;
    received = 0;
    const auto second = scope.start([](SharedPromise<int> answer, int& received) -> Task<> {
        received = co_await answer;
    }(late, received));
    runReadyTasks();
    second.cancel();
    late.resolve(7);
    runReadyTasks();
    EXPECT_EQ(received, 0);
}

TEST(SharedTask, ServesAllWaitersAndOutlivesTheFirst) {
    ManualClock clock;
    TaskScope scope;
    SharedTask<int> shared(number(5, 2s));
    std::vector<int> received;
    auto wait = [&](SharedTask<int> task) -> Task<> { received.push_back(co_await task.value()); };
    const auto first = scope.start(wait(shared));
    scope.start(wait(shared));
    clock.advance(1s);
    first.cancel();
    clock.advance(1s);
    EXPECT_EQ(received, std::vector{5});
    scope.start(wait(shared)); // after the end, too
    runReadyTasks();
    EXPECT_EQ(received.size(), 2u);
}

TEST(SharedTask, InterruptsItsWaitersWhenItIsCancelled) {
    ManualClock clock;
    TaskScope scope;
    const SharedTask<int> shared(number(5, 2s));
    std::string log;
    const auto wait = [&]() -> Task<> {
        try {
            co_await shared.value();
        } catch (const Interrupted&) {
            log += "interrupted ";
        } catch (const Cancelled&) {
            log += "cancelled ";
        }
    };
    scope.start(wait());
    const auto leaving = scope.start(wait());
    clock.advance(1s);
    leaving.cancel();
    runReadyTasks();
    shared.cancel();
    runReadyTasks();
    EXPECT_EQ(log, "cancelled interrupted ");
}

TEST(SharedTask, MayDropItsOwnLastHandle) {
    ManualClock clock;
    SharedTask<int> shared;
    shared = SharedTask<int>([](SharedTask<int>& shared) -> Task<int> {
        co_await sleepFor(1s);
        shared = {};
        co_return 1;
    }(shared));
    clock.advance(2s);
    EXPECT_FALSE(shared);
}

TEST(SharedTask, CanBeAwaitedAfterItsHandleIsDeleted) {
    ManualClock clock;
    TaskScope scope;
    int received = 0;
    scope.start([](int& received, Task<int> value) -> Task<> {
        received = co_await std::move(value);
    }(received, SharedTask<int>(number(5, 1s)).value()));
    clock.advance(1s);
    EXPECT_EQ(received, 5);
}

TEST(All, GivesResultsInOrderAndEndsTheRestOnAnError) {
    ManualClock clock;
    TaskScope scope;
    std::vector<int> results;
    std::string error;
    scope.start([](auto& results) -> Task<> {
        std::vector<Task<int>> tasks;
        tasks.push_back(number(1, 3s));
        tasks.push_back(number(2, 1s));
        results = co_await all(std::move(tasks));
    }(results));
    scope.start([](auto& error) -> Task<> {
        std::vector<Task<int>> tasks;
        tasks.push_back(failing());
        tasks.push_back(number(2, 100s));
        try {
            co_await all(std::move(tasks));
        } catch (const std::exception& thrown) {
            error = thrown.what();
        }
    }(error));
    clock.advance(3s);
    EXPECT_EQ(results, (std::vector{1, 2}));
    EXPECT_EQ(error, "broken");
}

TEST(KeyedTask, StartsAgainOnlyForANewKey) {
    ManualClock clock;
    int started = 0;
    int ended = 0;
    auto work = [&]() -> Task<> {
        ++started;
        co_await sleepFor(5s);
        ++ended;
    };
    KeyedTask<QString> task;
    task.run("a", work);
    clock.advance(1s);
    task.run("a", work);
    task.run("b", work);
    clock.advance(1s);
    EXPECT_EQ(started, 2);
    clock.advance(10s);
    EXPECT_EQ(ended, 1);
}

TEST(Worker, RunsInOrderOnAnotherThreadAndReturnsErrors) {
    TaskScope scope;
    QString log;
    auto work = [](QString& log) -> Task<> {
        Worker worker;
        std::string order;
        worker.post([&] { order += "a"; });
        const auto elsewhere = co_await worker.run(
            [main = std::this_thread::get_id()] { return std::this_thread::get_id() != main; });
        worker.post([&] { order += "b"; });
        worker.finish();
        log = QString::fromStdString(order) + (elsewhere ? " elsewhere" : "");
        try {
            co_await inBackground([]() -> int { throw std::runtime_error("full disk"); });
        } catch (const std::exception& error) {
            log += QString(" ") + error.what();
        }
    };
    const auto task = scope.start(work(log));
    while (task.isRunning())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    EXPECT_EQ(log, "ab elsewhere full disk");
}

TEST(SystemClock, WakesTasksInOrder) {
    TaskScope scope;
    std::string order;
    auto wait = [](std::string& order, Clock::duration span, char mark) -> Task<> {
        co_await sleepFor(span);
        order += mark;
    };
    scope.start(wait(order, 20ms, 'b'));
    const auto last = scope.start(wait(order, 30ms, 'c'));
    scope.start(wait(order, 1ms, 'a'));
    while (last.isRunning())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    EXPECT_EQ(order, "abc");
}

namespace {

/// Sets `isThere` to false when it is deleted.
struct Holder : std::enable_shared_from_this<Holder> {
    explicit Holder(bool& isThere)
        : isThere(isThere) {
        isThere = true;
    }
    ~Holder() { isThere = false; }

    Task<> work(SharedPromise<int> answer) {
        const auto done = qScopeGuard([this] { isThere = isThere && weak_from_this().lock(); });
        co_await answer;
    }
    static Task<> workFor(Holder* holder, SharedPromise<int> answer) {
        co_await answer;
        EXPECT_TRUE(holder->isThere);
    }

    bool& isThere;
};

} // namespace

TEST(Task, KeepsItsObjectAliveUntilItHasEnded) {
    bool isThere = false;
    const SharedPromise<int> answer;
    TaskScope scope;
    {
        const auto holder = std::make_shared<Holder>(isThere);
        scope.start(holder->work(answer));
        scope.start(Holder::workFor(holder.get(), answer));
    }
    runReadyTasks();
    EXPECT_TRUE(isThere);
    answer.resolve(1);
    runReadyTasks();
    EXPECT_FALSE(isThere);

    const SharedPromise<int> never;
    scope.start(std::make_shared<Holder>(isThere)->work(never));
    runReadyTasks();
    EXPECT_TRUE(isThere);
    scope.abandonAll();
    runReadyTasks();
    EXPECT_FALSE(isThere);
}

TEST(Sleep, WaitsForADateEvenIfTheClockIsSet) {
    ManualClock clock;
    const auto start = clock.dateTime();
    TaskScope scope;
    const auto waiting = scope.start(sleepUntil(start.addSecs(3600)));
    clock.advance(30min);
    EXPECT_TRUE(waiting.isRunning());
    clock.setDateTime(start);
    clock.advance(59min);
    EXPECT_TRUE(waiting.isRunning());
    clock.setDateTime(start.addDays(1));
    runReadyTasks();
    EXPECT_FALSE(waiting.isRunning());

    const auto cancelled = scope.start(sleepUntil(start.addYears(900)));
    clock.advance(24h);
    cancelled.cancel();
    runReadyTasks();
    EXPECT_FALSE(cancelled.isRunning());
    clock.setDateTime(start);
}

TEST(Sleep, ThrowsIfTheTaskIsCancelledWhenTheTimeIsOver) {
    ManualClock clock;
    TaskScope scope;
    bool wentOn = false;
    const auto task = scope.start([&]() -> Task<> {
        co_await sleepUntil(clock.dateTime().addSecs(1));
        wentOn = true;
    });
    runReadyTasks();
    clock.set(clock.time() + 1s, [&] { task.cancel(); });
    clock.advance(1s);
    EXPECT_FALSE(wentOn);
}
