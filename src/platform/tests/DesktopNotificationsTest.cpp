#include "DesktopNotifications.h"
#include "Awaiting.h"
#include "BusCall.h"
#include "TestNotifications.h"

#include <QDBusArgument>
#include <QDBusVirtualObject>

namespace {

DesktopNotification message(const QString& id, const QString& body = "Hello") {
    return {.id = id,
            .title = "Kim & Co",
            .body = body,
            .sound = "message-new-instant",
            .reply = DesktopNotification::Reply{"reply", "Reply", "Message", "Send"},
            .actions = {{"read", "Mark as Read"}},
            .details = {{"room", id}, {"cleared", 7}},
            .picture = QImage(600, 300, QImage::Format_RGB32)};
}

/// Collects the person's answers, each as "room action text".
struct Answers {
    explicit Answers(DesktopNotifications& notifications) {
        QObject::connect(
            &notifications, &DesktopNotifications::answered, &notifications,
            [this](const DesktopNotification& notification, const QString& action, const QString& text) {
                list += notification.details["room"].toString() + ' ' + action + ' ' + text;
            });
    }
    QStringList list;
};

/// A notification service that never answers.
class HangingDesktop : public QDBusVirtualObject {
public:
    HangingDesktop()
        : bus(QDBusConnection::connectToBus(QDBusConnection::SessionBus, "hanging")) {
        bus.registerVirtualObject("/org/freedesktop/Notifications", this);
        bus.registerService("org.freedesktop.Notifications");
    }
    ~HangingDesktop() override { QDBusConnection::disconnectFromBus("hanging"); }

    bool handleMessage(const QDBusMessage&, const QDBusConnection&) override {
        ++calls;
        return true;
    }
    QString introspect(const QString&) const override { return {}; }

    int calls = 0;

private:
    QDBusConnection bus;
};

Task<> taken(SharedPromise<std::monostate> answer) {
    co_await answer;
}

} // namespace

TEST(DesktopNotifications, ReplaceEarlierOnesAndCanBeWithdrawn) {
    const TestNotifications desktop;
    DesktopNotifications notifications;
    notifications.show(message("a", "first"));
    notifications.show(message("b"));
    notifications.show(message("a", "1 < 2 & <b>bold</b>\nnext"));
    await(taken(notifications.show(message("c"))));
    ASSERT_EQ(desktop.shown.size(), 3);
    const auto& a = desktop.shown.at(41);
    EXPECT_EQ(a.title, "Kim & Co");
    EXPECT_EQ(a.body, "1 &lt; 2 &amp; &lt;b&gt;bold&lt;/b&gt;\nnext");
    EXPECT_EQ(a.hints["sound-name"], "message-new-instant");
    int width = 0;
    int height = 0;
    const auto picture = a.hints["image-data"].value<QDBusArgument>();
    picture.beginStructure();
    picture >> width >> height;
    picture.endStructure();
    EXPECT_EQ(QSize(width, height), QSize(192, 96));

    notifications.withdraw({"a", "c", "unknown"});
    EVENTUALLY(desktop.shown.size() == 1 && desktop.shown.contains(42));
    notifications.withdrawAll();
    EVENTUALLY(desktop.shown.empty());

    // Withdraw a notification before the desktop has confirmed it.
    notifications.show(message("d"));
    EVENTUALLY(desktop.shown.size() == 1);
    notifications.withdraw({"d"});
    EVENTUALLY(desktop.shown.empty());
}

TEST(DesktopNotifications, ReportClicksAndReplies) {
    TestNotifications desktop;
    DesktopNotifications notifications;
    Answers answers(notifications);
    notifications.show(message("a"));
    await(taken(notifications.show(message("b"))));
    EXPECT_EQ(desktop.shown.at(41).actions,
              QStringList({"default", "Open", "inline-reply", "Reply", "read", "Mark as Read"}));

    Q_EMIT desktop.ActivationToken(42, "token");
    Q_EMIT desktop.ActionInvoked(42, "default");
    EVENTUALLY(answers.list.size() == 1);
    EXPECT_EQ(qgetenv("XDG_ACTIVATION_TOKEN"), "token");
    qunsetenv("XDG_ACTIVATION_TOKEN");

    Q_EMIT desktop.NotificationReplied(41, "Yes, \"at\" 5");
    // Expired notifications can still be answered from the desktop's list, but dismissed ones can't.
    Q_EMIT desktop.NotificationClosed(41, 1);
    Q_EMIT desktop.ActionInvoked(41, "read");
    Q_EMIT desktop.NotificationClosed(42, 2);
    Q_EMIT desktop.ActionInvoked(42, "read");
    Q_EMIT desktop.ActionInvoked(7, "default");
    Q_EMIT desktop.ActionInvoked(41, "default");
    EVENTUALLY(answers.list.size() == 4);
    EXPECT_EQ(answers.list, QStringList({"b  ", "a reply Yes, \"at\" 5", "a read ", "a  "}));
}

TEST(DesktopNotifications, AppearAgainAfterTheFormerHasExpired) {
    TestNotifications desktop;
    DesktopNotifications notifications;
    Answers answers(notifications);
    await(taken(notifications.show(message("a", "first"))));
    Q_EMIT desktop.NotificationClosed(41, 1);
    Q_EMIT desktop.ActionInvoked(41, "default");
    EVENTUALLY(answers.list.size() == 1);

    await(taken(notifications.show(message("a", "second"))));
    ASSERT_EQ(desktop.shown.size(), 1);
    EXPECT_EQ(desktop.shown.begin()->first, 42);
    await(taken(notifications.show(message("a", "third"))));
    EXPECT_EQ(desktop.shown.begin()->first, 42);
}

TEST(DesktopNotifications, OpenTheProgramWithoutInlineReplies) {
    TestNotifications desktop({"body", "actions"});
    DesktopNotifications notifications;
    Answers answers(notifications);
    await(taken(notifications.show(message("a", "1 < 2"))));
    EXPECT_EQ(desktop.shown.at(41).body, "1 < 2");
    EXPECT_EQ(desktop.shown.at(41).actions.mid(2, 2), QStringList({"reply", "Reply"}));
    Q_EMIT desktop.ActionInvoked(41, "reply");
    EVENTUALLY(answers.list == QStringList("a  "));
}

TEST(DesktopNotifications, WorkAgainAfterTheServiceHasRestarted) {
    DesktopNotifications notifications;
    EXPECT_FALSE(await(notifications.areShown()));
    EXPECT_THROW(await(taken(notifications.show(message("a")))), BusFailure);
    {
        const TestNotifications desktop;
        EXPECT_TRUE(await(notifications.areShown()));
        await(taken(notifications.show(message("a"))));
    }
    EVENTUALLY(!await(notifications.areShown()));
    // The numbers of the earlier service are invalid now.
    const TestNotifications desktop;
    await(taken(notifications.show(message("b"))));
    await(taken(notifications.show(message("a"))));
    EXPECT_EQ(desktop.shown.size(), 2);
}

// Otherwise, each of them would play its sound when the service recovers.
TEST(DesktopNotifications, AreDroppedWhileTheServiceHangs) {
    DesktopNotifications notifications;
    auto hanging = std::make_unique<HangingDesktop>();
    for (const QString id : {"a", "b", "c"})
        notifications.show(message(id));
    EVENTUALLY(hanging->calls > 0);
    const auto old = notifications.show(message("b", "newer"));
    hanging.reset();
    const TestNotifications desktop;
    EXPECT_THROW(await(taken(old)), BusFailure);
    await(taken(notifications.show(message("d"))));
    EXPECT_EQ(desktop.shown.size(), 1);
}
