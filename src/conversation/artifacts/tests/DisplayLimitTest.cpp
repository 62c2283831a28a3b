#include "Awaiting.h"
#include "FileMessages.h"
#include "ViewTest.h"

#include <QFile>
#include <QLocalSocket>
#include <QLoggingCategory>
#include <QSignalSpy>
#include <sys/resource.h>

/// Connects to a display as a hacked page could.
class DisplayLimitTest : public ViewTest {
protected:
    DisplayLimitTest() {
        QLoggingCategory::setFilterRules("qt.waylandcompositor*=false");
        auto* const item =
            show("import QtWayland.Compositor\n"
                 "Item { property QtObject display: WaylandCompositor { socketName: \"filled\"\n"
                 "DisplayLimit {} } }");
        // Qt never deletes the seat.
        auto* const display = item->property("display").value<QObject*>();
        auto* const seat = display->property("defaultSeat").value<QObject*>();
        QObject::connect(display, &QObject::destroyed, [seat] { delete seat; });
        page.connectToServer(qEnvironmentVariable("XDG_RUNTIME_DIR") + "/filled");
        page.waitForConnected();
    }

    /// The usual limit of a program.
    const bool isLimited = [] {
        rlimit files;
        getrlimit(RLIMIT_NOFILE, &files);
        files.rlim_cur = 1024;
        return setrlimit(RLIMIT_NOFILE, &files) == 0;
    }();
    QLocalSocket page;
};

TEST_F(DisplayLimitTest, LeavesEnoughFilesForThisProgram) {
    QFile sent("/dev/null");
    ASSERT_TRUE(isLimited && sent.open(QFile::ReadOnly));
    // A request of 12 bytes to object 1, the display, that needs no files.
    for (quint32 number = 2; number < 1000; ++number) {
        const quint32 request[] = {1, 12 << 16, number};
        sendWith({sent.handle(), sent.handle()}, int(page.socketDescriptor()), request, sizeof(request));
        QCoreApplication::processEvents();
        ASSERT_TRUE(QFile("/dev/null").open(QFile::ReadOnly)) << number;
    }
}

/// The objects use memory of this program.
TEST_F(DisplayLimitTest, DisconnectsAProgramWithTooManyObjects) {
    QSignalSpy lost(&page, &QLocalSocket::disconnected);
    QObject::connect(&page, &QLocalSocket::readyRead, [&] { page.readAll(); });
    // A request of 12 bytes to object 1, the display, that creates another registry.
    for (quint32 number = 2; number < 50'000 && lost.isEmpty(); ++number) {
        const quint32 request[] = {1, 12 << 16 | 1, number};
        page.write(reinterpret_cast<const char*>(request), sizeof(request));
        if (number % 50 == 0)
            QCoreApplication::processEvents();
    }
    EVENTUALLY(!lost.isEmpty());
}
