#include "Awaiting.h"
#include "ViewTest.h"

#include <QLocalSocket>
#include <QLoggingCategory>
#include <QSignalSpy>

/// A hacked page could create an unlimited number of objects, which use memory of this program.
TEST_F(ViewTest, DisconnectsAProgramWithTooManyObjects) {
    QLoggingCategory::setFilterRules("qt.waylandcompositor*=false");
    auto* const item = show("import QtWayland.Compositor\n"
                            "Item { property QtObject display: WaylandCompositor { socketName: \"filled\"\n"
                            "DisplayLimit {} } }");
    // Qt never deletes the seat.
    auto* const display = item->property("display").value<QObject*>();
    auto* const seat = display->property("defaultSeat").value<QObject*>();
    QObject::connect(display, &QObject::destroyed, [seat] { delete seat; });
    QLocalSocket page;
    page.connectToServer(qEnvironmentVariable("XDG_RUNTIME_DIR") + "/filled");
    ASSERT_TRUE(page.waitForConnected());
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
