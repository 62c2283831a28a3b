#include "TrayMenu.h"

#include "Awaiting.h"
#include "Clock.h"
#include "ProgramWindows.h"
#include "TestNotifications.h"

TEST(TrayMenu, TellsOnceThatTheProgramRunsOnWhereNothingShowsIt) {
    ManualClock clock;
    TestNotifications desktop;
    QStringList opened;
    QObject context;
    QObject::connect(&ProgramWindows::shared(), &ProgramWindows::wanted, &context,
                     [&](const QString& window) { opened += window; });
    TrayMenu menuBar;
    menuBar.inserted = true;
    for (int time = 0; time < 2; ++time) {
        menuBar.stayBehind();
        clock.advance(1s);
        EVENTUALLY(desktop.shown.size() == 1);
    }
    EXPECT_EQ(desktop.shown.begin()->second.title, "Vyn OS keeps running");
    // The program doesn't know its number yet when the desktop has taken it.
    EVENTUALLY((Q_EMIT desktop.ActionInvoked(41, "default"), opened.contains("mainWindow")));
}
