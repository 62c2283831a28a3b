#include "QuitAction.h"
#include "Awaiting.h"
#include "Clock.h"

#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <QTimer>

TEST(QuitAction, LetsTheDesktopQuitTheProgram) {
    exportQuitAction();
    const auto bus = QDBusConnection::sessionBus();
    QTimer::singleShot(0, [&] {
        // A desktop finds the right service in a property of the window. Here, try all services.
        for (const auto& name : bus.interface()->registeredServiceNames().value()) {
            auto request =
                QDBusMessage::createMethodCall(name, "/com/vyn/VynOS", "org.gtk.Actions", "Activate");
            request << QStringLiteral("quit") << QVariantList() << QVariantMap();
            bus.send(request);
        }
    });
    QObject timeout;
    QTimer::singleShot(30s, &timeout, [] { QCoreApplication::exit(1); });
    EXPECT_EQ(QCoreApplication::exec(), 0);
}
