#include "TrayMenu.h"

#include "Awaiting.h"
#include "Clock.h"
#include "ProgramWindows.h"
#include "TestNotifications.h"

TEST(TrayMenu, NotifiesOnceThatTheProgramIsStillRunning) {
    ManualClock clock;
    TestNotifications desktop;
    QStringList opened;
    QObject context;
    QObject::connect(&ProgramWindows::shared(), &ProgramWindows::windowRequested, &context,
                     [&](const QString& window) { opened += window; });
    TrayMenu menuBar;
    menuBar.inserted = true;
    for (int time = 0; time < 2; ++time) {
        menuBar.announceBackgroundRun();
        clock.advance(1s);
        EVENTUALLY(desktop.shown.size() == 1);
    }
    EXPECT_EQ(desktop.shown.begin()->second.title, "Vyn OS keeps running");
    // The click may arrive before the program knows the id of its notification.
    EVENTUALLY((Q_EMIT desktop.ActionInvoked(41, "default"), opened.contains("mainWindow")));
}
