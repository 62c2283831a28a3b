#include "GlobalShortcut.h"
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

/// A desktop's portal for global shortcuts.
class Shortcuts : public QDBusVirtualObject {
public:
    Shortcuts()
        : bus(QDBusConnection::connectToBus(QDBusConnection::SessionBus, "shortcuts")) {
        qunsetenv("XDG_CURRENT_DESKTOP");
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
    /// Accepts every request, but binds no keys.
    bool isPoor = false;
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
        QVariantMap results{{"session_handle", session}};
        if (binds && !isPoor)
            results.insert("shortcuts", call.arguments().at(1));
        bus.send(answer << uint(binds && refuses) << results);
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

/// KDE's own service for global shortcuts.
class KdeShortcuts : public QDBusVirtualObject {
public:
    KdeShortcuts()
        : bus(QDBusConnection::connectToBus(QDBusConnection::SessionBus, "kde")) {
        qputenv("XDG_CURRENT_DESKTOP", "KDE");
        bus.registerVirtualObject("/", this, QDBusConnection::SubPath);
        bus.registerService("org.kde.kglobalaccel");
    }
    ~KdeShortcuts() override {
        bus.unregisterService("org.kde.kglobalaccel");
        QDBusConnection::disconnectFromBus("kde");
        qunsetenv("XDG_CURRENT_DESKTOP");
    }

    void press(const QString& action) {
        auto signal =
            QDBusMessage::createSignal(component, "org.kde.kglobalaccel.Component", "globalShortcutPressed");
        bus.send(signal << program << action << qlonglong(0));
    }

    bool refuses = false;
    QString program, action;
    QList<int> keys;

private:
    QString introspect(const QString&) const override { return {}; }

    bool handleMessage(const QDBusMessage& call, const QDBusConnection&) override {
        QVariantList answer;
        if (call.member() == "getComponent") {
            answer = {QVariant::fromValue(QDBusObjectPath(component))};
        } else {
            const auto names = call.arguments().at(0).toStringList();
            program = names[0];
            action = names[1];
        }
        if (call.member() == "setShortcut") {
            keys = qdbus_cast<QList<int>>(call.arguments().at(1));
            answer = {QVariant::fromValue(refuses ? QList<int>() : keys)};
        }
        if (call.member() == "setInactive")
            keys.clear();
        return bus.send(call.createReply(answer));
    }

    const QString component = "/component/vyn_os";
    QDBusConnection bus;
};

} // namespace

TEST(GlobalShortcut, UsesThePortalIfItCannotGrabKeys) {
    GlobalShortcut key(Qt::CTRL | Qt::SHIFT | Qt::Key_Space, "Ask Vyn");
    int presses = 0;
    QObject::connect(&key, &GlobalShortcut::pressed, [&] { ++presses; });
    EXPECT_FALSE(await(key.enable()));

    Shortcuts desktop;
    desktop.refuses = true;
    EXPECT_FALSE(await(key.enable()));
    desktop.refuses = false;
    desktop.isPoor = true;
    EXPECT_FALSE(await(key.enable()));
    desktop.isPoor = false;
    EXPECT_TRUE(await(key.enable()));
    EXPECT_EQ(desktop.trigger, "CTRL+SHIFT+space");
    desktop.press("/another");
    desktop.press(session);
    EVENTUALLY(presses > 0);
    EXPECT_EQ(presses, 1);
}

TEST(GlobalShortcut, UsesTheGlobalShortcutsOfKde) {
    KdeShortcuts desktop;
    GlobalShortcut key(Qt::CTRL | Qt::SHIFT | Qt::Key_Space, "Ask Vyn");
    int presses = 0;
    QObject::connect(&key, &GlobalShortcut::pressed, [&] { ++presses; });
    desktop.refuses = true;
    EXPECT_FALSE(await(key.enable()));
    desktop.refuses = false;
    EXPECT_TRUE(await(key.enable()));
    EXPECT_EQ(desktop.program, "vyn-os") << "KDE has reserved the keys for this name";
    EXPECT_EQ(desktop.keys, QList{(Qt::CTRL | Qt::SHIFT | Qt::Key_Space).toCombined()});
    desktop.press("another");
    desktop.press(desktop.action);
    EVENTUALLY(presses > 0);
    EXPECT_EQ(presses, 1);
    key.disable();
    EVENTUALLY(desktop.keys.isEmpty());
}
