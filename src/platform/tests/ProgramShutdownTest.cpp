#include "ProgramShutdown.h"
#include "Awaiting.h"
#include "Clock.h"

#include <QTimer>
#include <csignal>

TEST(ProgramShutdown, SavesFirstAndThenSendsTheLastRequests) {
    ManualClock clock;
    ProgramShutdown end;
    end.quitOnSignals();
    QStringList order;
    QObject context;
    QObject::connect(qApp, &QCoreApplication::aboutToQuit, &context, [&] {
        order += "kept";
        end.addLastRequest([](QStringList& order) -> Task<> {
            co_await sleepFor(1s);
            order += "told";
        }(order));
        end.addLastRequest([]() -> Task<> { co_await sleepFor(24h); }());
    });
    QTimer::singleShot(0, [] { raise(SIGTERM); });
    QCoreApplication::exec();
    EXPECT_EQ(order, QStringList("kept"));

    QTimer time;
    QObject::connect(&time, &QTimer::timeout, [&] { clock.advance(100ms); });
    time.start();
    const auto before = Clock::now();
    end.finish();
    EXPECT_EQ(order, QStringList({"kept", "told"}));
    EXPECT_LE(Clock::now() - before, 2100ms);
    signal(SIGTERM, SIG_DFL);
    alarm(0);
}
