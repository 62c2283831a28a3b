#include "DeviceOwner.h"

#include "Awaiting.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusVirtualObject>

namespace {

/// Decides in the place of the desktop and its dialog.
class Authority : public QDBusVirtualObject {
    Q_OBJECT
public:
    enum class Reply { yes, no, cannotAsk, never };

    Authority() {
        bus.registerVirtualObject("/org/freedesktop/PolicyKit1/Authority", this);
        bus.registerService("org.freedesktop.PolicyKit1");
    }
    ~Authority() override { QDBusConnection::disconnectFromBus("authority"); }

    bool handleMessage(const QDBusMessage& message, const QDBusConnection& connection) override {
        if (message.member() == u"CancelCheckAuthorization") {
            wasCancelled = message.arguments().constFirst() == asked.value(4);
            return true;
        }
        asked = message.arguments();
        if (reply == Reply::never)
            return true;
        QDBusArgument result;
        result.beginStructure();
        result << (reply == Reply::yes) << (reply == Reply::cannotAsk) << QMap<QString, QString>();
        result.endStructure();
        return connection.send(message.createReply(QVariant::fromValue(result)));
    }
    QString introspect(const QString&) const override { return {}; }

    Reply reply = Reply::yes;
    QVariantList asked;
    bool wasCancelled = false;

private:
    QDBusConnection bus = QDBusConnection::connectToBus(QDBusConnection::SystemBus, "authority");
};

} // namespace

TEST(DeviceOwner, IsConfirmedByTheDesktop) {
    int asked = 0;
    const DeviceOwner::AskPassword cancel = [&]() -> Task<std::optional<QByteArray>> {
        ++asked;
        co_return std::nullopt;
    };
    const auto isConfirmed = [&] {
        return await(DeviceOwner::confirm("com.vyn.VynOS.unlock-vault", cancel));
    };
    EXPECT_FALSE(isConfirmed());
    EXPECT_EQ(asked, 1);

    Authority authority;
    EXPECT_TRUE(isConfirmed());
    EXPECT_EQ(authority.asked.value(1), "com.vyn.VynOS.unlock-vault");
    const auto subject = authority.asked.value(0).value<QDBusArgument>();
    EXPECT_EQ(subject.currentSignature(), "(sa{sv})");
    authority.reply = Authority::Reply::no;
    EXPECT_FALSE(isConfirmed());
    EXPECT_EQ(asked, 1);
    authority.reply = Authority::Reply::cannotAsk;
    EXPECT_FALSE(isConfirmed());
    EXPECT_EQ(asked, 2);

    authority.asked.clear();
    authority.reply = Authority::Reply::never;
    TaskScope scope;
    const auto asking = scope.start([&]() -> Task<> { co_await DeviceOwner::confirm("a", cancel); });
    EVENTUALLY(!authority.asked.isEmpty());
    asking.cancel();
    EVENTUALLY(authority.wasCancelled);
}

TEST(DeviceOwner, AWrongPasswordConfirmsNobody) {
    EXPECT_FALSE(await(DeviceOwner::confirm(
        "a", []() -> Task<std::optional<QByteArray>> { co_return QByteArray("wrong\n"); })));
}

#include "DeviceOwnerTest.moc"
