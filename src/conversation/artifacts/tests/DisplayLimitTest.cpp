#include "Awaiting.h"
#include "ViewTest.h"

#include <QLocalSocket>
#include <QLoggingCategory>
#include <QSignalSpy>

/// Code that has taken over a page can ask for objects without end. They are made here.
TEST_F(ViewTest, WhoeverFillsADisplayLosesIt) {
    QLoggingCategory::setFilterRules("qt.waylandcompositor*=false");
    show("import QtWayland.Compositor\n"
         "Item { WaylandCompositor { socketName: \"filled\"; DisplayLimit {} } }");
    QLocalSocket page;
    page.connectToServer(qEnvironmentVariable("XDG_RUNTIME_DIR") + "/filled");
    ASSERT_TRUE(page.waitForConnected());
    QSignalSpy lost(&page, &QLocalSocket::disconnected);
    QObject::connect(&page, &QLocalSocket::readyRead, [&] { page.readAll(); });
    // To the display, which has the number 1: another registry, in 12 bytes.
    for (quint32 number = 2; number < 50'000 && lost.isEmpty(); ++number) {
        const quint32 request[] = {1, 12 << 16 | 1, number};
        page.write(reinterpret_cast<const char*>(request), sizeof(request));
        if (number % 50 == 0)
            QCoreApplication::processEvents();
    }
    EVENTUALLY(!lost.isEmpty());
}
