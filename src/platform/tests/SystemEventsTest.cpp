#include "SystemEvents.h"
#include "Awaiting.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusVirtualObject>
#include <QTest>

namespace {

const QString session = "/org/freedesktop/login1/session/c1";

/// Provides the person's session. `SystemEvents` asks for it only once, in the first test that uses it.
class LoginSessionStub : public QDBusVirtualObject, public testing::Environment {
public:
    void SetUp() override {
        auto bus = QDBusConnection::systemBus();
        bus.registerVirtualObject("/org/freedesktop/login1/user/self", this);
        bus.registerService("org.freedesktop.login1");
    }
    void TearDown() override {
        QDBusConnection::systemBus().unregisterObject("/org/freedesktop/login1/user/self");
    }

    bool handleMessage(const QDBusMessage& message, const QDBusConnection& connection) override {
        QDBusArgument display;
        display.beginStructure();
        display << QStringLiteral("c1") << QDBusObjectPath(session);
        display.endStructure();
        return connection.send(
            message.createReply(QVariant::fromValue(QDBusVariant(QVariant::fromValue(display)))));
    }
    QString introspect(const QString&) const override { return {}; }
};

const auto* const seat = testing::AddGlobalTestEnvironment(new LoginSessionStub);

} // namespace

TEST(SystemEvents, ReportWhenTheComputerWakesUp) {
    const auto bus = QDBusConnection::systemBus();
    const auto prepareForSleep = [&](bool begins) {
        auto signal = QDBusMessage::createSignal("/org/freedesktop/login1", "org.freedesktop.login1.Manager",
                                                 "PrepareForSleep");
        bus.send(signal << begins);
    };
    int wakes = 0;
    const auto connection = QObject::connect(&SystemEvents::shared(), &SystemEvents::resumed,
                                             &SystemEvents::shared(), [&] { ++wakes; });
    // There is no notification when `SystemEvents` begins to listen, nor when the last signal has arrived.
    EVENTUALLY((prepareForSleep(false), wakes > 0));
    QTest::qWait(50);

    wakes = 0;
    prepareForSleep(true);
    prepareForSleep(false);
    QTest::qWait(50);
    EXPECT_EQ(wakes, 1);
    QObject::disconnect(connection);
}

TEST(SystemEvents, ReportWhenThePersonLeavesAndReturns) {
    int times = 0;
    const auto connection = QObject::connect(&SystemEvents::shared(), &SystemEvents::userLeft,
                                             &SystemEvents::shared(), [&] { ++times; });
    using Arguments = QVariantList;
    const auto changed = [](const QString& property, bool value) {
        return Arguments{"org.freedesktop.login1.Session", QVariantMap{{property, value}}, QStringList()};
    };
    const QString properties = "org.freedesktop.DBus.Properties", login = "org.freedesktop.login1.Session";
    const struct {
        QString path;
        QString interface;
        QString signal;
        Arguments leaves;
        Arguments stays;
    } cases[] = {
        {"/org/gnome/ScreenSaver", "org.gnome.ScreenSaver", "ActiveChanged", {true}, {false}},
        {"/org/mate/ScreenSaver", "org.mate.ScreenSaver", "ActiveChanged", {true}, {false}},
        {session, login, "Lock", {}, {}},
        {session, properties, "PropertiesChanged", changed("LockedHint", true), changed("LockedHint", false)},
        {session, properties, "PropertiesChanged", changed("Active", false), changed("Active", true)},
    };
    for (const auto& event : cases) {
        const auto tell = [&](const Arguments& arguments) {
            auto signal = QDBusMessage::createSignal(event.path, event.interface, event.signal);
            signal.setArguments(arguments);
            QDBusConnection::systemBus().send(signal);
        };
        times = 0;
        EVENTUALLY((tell(event.leaves), times > 0));
        QTest::qWait(50);
        if (event.stays.isEmpty())
            continue;
        times = 0;
        tell({"odd"});
        tell(event.stays);
        tell(event.leaves);
        QTest::qWait(50);
        EXPECT_EQ(times, 1) << event.interface.toStdString();
        EXPECT_FALSE(SystemEvents::shared().userPresent);
        tell(event.stays);
        EVENTUALLY(SystemEvents::shared().userPresent);
    }
    QObject::disconnect(connection);

    // A lock screen that has crashed doesn't report its end.
    SystemEvents::shared().setAway("org.gnome.ScreenSaver", true);
    QKeyEvent key(QEvent::KeyPress, Qt::Key_A, Qt::NoModifier, "a");
    QCoreApplication::sendEvent(qApp, &key);
    EXPECT_TRUE(SystemEvents::shared().userPresent);
}
