#include "DesktopAppearance.h"

#include "Awaiting.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QDBusVirtualObject>

using namespace Qt::StringLiterals;

namespace {

/// The portal's answer, which contains a group for each installed desktop.
struct Groups {
    std::vector<std::pair<QString, QVariantMap>> list;
};

QDBusArgument& operator<<(QDBusArgument& argument, const Groups& groups) {
    argument.beginMap(QMetaType::fromType<QString>(), QMetaType::fromType<QVariantMap>());
    for (const auto& [name, values] : groups.list) {
        argument.beginMapEntry();
        argument << name << values;
        argument.endMapEntry();
    }
    argument.endMap();
    return argument;
}
const QDBusArgument& operator>>(const QDBusArgument& argument, Groups&) {
    return argument;
}

/// A portal that only provides the appearance.
class Portal : public QDBusVirtualObject {
public:
    Portal() {
        qDBusRegisterMetaType<Groups>();
        bus.registerVirtualObject(path, this);
    }
    ~Portal() override { QDBusConnection::disconnectFromBus(bus.name()); }

    bool start() { return bus.registerService(u"org.freedesktop.portal.Desktop"_s); }
    void change(const QString& key, uint value) {
        values[key] = value;
        auto signal =
            QDBusMessage::createSignal(path, u"org.freedesktop.portal.Settings"_s, u"SettingChanged"_s);
        signal << group << key << QVariant::fromValue(QDBusVariant(value));
        bus.send(signal);
    }

    QVariantMap values;
    /// The values of another desktop, which is installed but not running.
    const QVariantMap others{{u"color-scheme"_s, 0U}};

private:
    bool handleMessage(const QDBusMessage& message, const QDBusConnection&) override {
        return bus.send(message.createReply(QVariant::fromValue(Groups{{{group, values}, {group, others}}})));
    }
    QString introspect(const QString&) const override { return {}; }

    const QString path = u"/org/freedesktop/portal/desktop"_s;
    const QString group = u"org.freedesktop.appearance"_s;
    QDBusConnection bus = QDBusConnection::connectToBus(QDBusConnection::SessionBus, u"portal"_s);
};

} // namespace

TEST(DesktopAppearanceTest, FollowsTheDesktop) {
    Portal portal;
    if (!portal.start())
        GTEST_SKIP() << "Only a session bus without a desktop can be tested.";
    portal.values = {{u"color-scheme"_s, 1U}};

    DesktopAppearance appearance;
    EXPECT_FALSE(appearance.dark) << "Light until the desktop has answered.";
    EVENTUALLY(appearance.dark);
    EXPECT_FALSE(appearance.moreContrast);
    portal.change(u"contrast"_s, 1);
    EVENTUALLY(appearance.moreContrast);
    portal.change(u"color-scheme"_s, 2);
    EVENTUALLY(!appearance.dark);
}
