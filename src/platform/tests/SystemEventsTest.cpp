#include "SystemEvents.h"
#include "Awaiting.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QTest>

TEST(SystemEvents, TellWhenTheComputerWokeUp) {
    auto bus = QDBusConnection::systemBus();
    ASSERT_TRUE(bus.registerService("org.freedesktop.login1"));
    const auto prepareForSleep = [&](bool begins) {
        auto signal = QDBusMessage::createSignal("/org/freedesktop/login1", "org.freedesktop.login1.Manager",
                                                 "PrepareForSleep");
        bus.send(signal << begins);
    };
    int wakes = 0;
    const auto connection = QObject::connect(&SystemEvents::shared(), &SystemEvents::woke,
                                             &SystemEvents::shared(), [&] { ++wakes; });
    // Nothing tells when it listens, nor when the last of these signals has arrived.
    EVENTUALLY((prepareForSleep(false), wakes > 0));
    QTest::qWait(50);

    wakes = 0;
    prepareForSleep(true);
    prepareForSleep(false);
    QTest::qWait(50);
    EXPECT_EQ(wakes, 1);
    QObject::disconnect(connection);
    bus.unregisterService("org.freedesktop.login1");
}

TEST(SystemEvents, TellWhenThePersonHasLeft) {
    int times = 0;
    const auto connection = QObject::connect(&SystemEvents::shared(), &SystemEvents::left,
                                             &SystemEvents::shared(), [&] { ++times; });
    const auto tell = [](bool isActive) {
        auto signal =
            QDBusMessage::createSignal("/org/gnome/ScreenSaver", "org.gnome.ScreenSaver", "ActiveChanged");
        QDBusConnection::sessionBus().send(signal << isActive);
    };
    EVENTUALLY((tell(true), times > 0));
    QTest::qWait(50);
    times = 0;
    tell(false);
    tell(true);
    QTest::qWait(50);
    EXPECT_EQ(times, 1);
    QObject::disconnect(connection);
}
