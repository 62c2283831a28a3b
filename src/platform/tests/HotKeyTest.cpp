#include "HotKey.h"
#include "Awaiting.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusObjectPath>
#include <QDBusVirtualObject>

namespace {

const auto portal = QStringLiteral("org.freedesktop.portal.Desktop");
const auto path = QStringLiteral("/org/freedesktop/portal/desktop");
const auto shortcuts = QStringLiteral("org.freedesktop.portal.GlobalShortcuts");
const auto session = path + "/session/1_1/vyn";

/// Watches keys in place of the desktop.
class Shortcuts : public QDBusVirtualObject {
public:
    Shortcuts()
        : bus(QDBusConnection::connectToBus(QDBusConnection::SessionBus, "shortcuts")) {
        bus.registerVirtualObject(path, this);
        bus.registerService(portal);
    }
    ~Shortcuts() override {
        bus.unregisterService(portal);
        QDBusConnection::disconnectFromBus("shortcuts");
    }

    void press(const QString& session) {
        auto signal = QDBusMessage::createSignal(path, shortcuts, "Activated");
        bus.send(signal << QVariant::fromValue(QDBusObjectPath(session)) << "open" << qulonglong(0)
                        << QVariantMap());
    }

    bool refuses = false;
    QString trigger;

private:
    QString introspect(const QString&) const override { return {}; }

    bool handleMessage(const QDBusMessage& call, const QDBusConnection&) override {
        const auto options = qdbus_cast<QVariantMap>(call.arguments().last());
        const auto request = path + "/request/" + call.service().mid(1).replace('.', '_') + '/' +
                             options["handle_token"].toString();
        const bool binds = call.member() == "BindShortcuts";
        if (binds)
            trigger = triggerOf(call.arguments().at(1).value<QDBusArgument>());
        bus.send(call.createReply(QVariant::fromValue(QDBusObjectPath(request))));
        auto answer = QDBusMessage::createTargetedSignal(call.service(), request,
                                                         "org.freedesktop.portal.Request", "Response");
        bus.send(answer << uint(binds && refuses) << QVariantMap{{"session_handle", session}});
        return true;
    }

    static QString triggerOf(const QDBusArgument& wanted) {
        QString id;
        QVariantMap shortcut;
        wanted.beginArray();
        wanted.beginStructure();
        wanted >> id >> shortcut;
        wanted.endStructure();
        wanted.endArray();
        return shortcut["preferred_trigger"].toString();
    }

    QDBusConnection bus;
};

} // namespace

TEST(HotKey, IsWatchedByTheDesktopWhereProgramsCannot) {
    HotKey key(Qt::CTRL | Qt::SHIFT | Qt::Key_Space, "Ask Vyn");
    int presses = 0;
    QObject::connect(&key, &HotKey::pressed, [&] { ++presses; });
    EXPECT_FALSE(await(key.enable()));

    Shortcuts desktop;
    desktop.refuses = true;
    EXPECT_FALSE(await(key.enable()));
    desktop.refuses = false;
    EXPECT_TRUE(await(key.enable()));
    EXPECT_EQ(desktop.trigger, "CTRL+SHIFT+space");
    desktop.press("/another");
    desktop.press(session);
    EVENTUALLY(presses > 0);
    EXPECT_EQ(presses, 1);
}
