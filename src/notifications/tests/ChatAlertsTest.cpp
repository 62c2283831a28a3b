#include "ChatAlerts.h"
#include "APIRequest.h"
#include "ChatDestination.h"
#include "ChatReadState.h"
#include "StoreTest.h"
#include "TestNotifications.h"

using service::Fault;

namespace {

const QByteArray messageRoute = "/api/v1/messages/{message}";
const QByteArray alertsRoute = "/api/v1/notifications/settings";

class ChatAlertsTest : public StoreTest {
protected:
    ChatAlertsTest() {
        store->session.get<ChatAlerts>();
        connect();
    }
    /// The notifications on the desktop as "title: text", in the order of their numbers.
    QStringList shown() const {
        QStringList list;
        for (const auto& [number, notification] : desktop.shown)
            list += notification.title + ": " + notification.body;
        return list;
    }
    void say(const QString& chat, const QString& name, const QString& text) {
        nora.service.say(chat, name, text);
        // Rows are loaded a moment after their events.
        EVENTUALLY((clock.advance(10ms), row(chat).lastMessagePreview == text));
    }
    /// Returns the number of the only notification, after the program has received it, too.
    uint number() {
        int turns = 0;
        EVENTUALLY(desktop.shown.size() == 1 && ++turns == 5);
        return desktop.shown.empty() ? 0 : desktop.shown.begin()->first;
    }
    void choose(const QString& category, bool on) {
        await(store->session.perform(
            APIRequest("/notifications/categories", HTTPMethod::patch)
                .json({{"category", category}, {"channel", "push"}, {"enabled", on}})));
    }

    TestNotifications desktop;
};

} // namespace

TEST_F(ChatAlertsTest, ShowMessagesUntilTheyAreRead) {
    say(hana, "hana", "Lunch?");
    EVENTUALLY(shown() == QStringList("Hana: Lunch?"));
    say(hana, "hana", "I know a place");
    EVENTUALLY(shown() == QStringList("Hana: I know a place"));
    say(hana, "nora", "Gladly");
    say(omar, "omar", QString(500, 'x'));
    EVENTUALLY(shown().contains("Omar: " + QString(180, 'x')));
    store->session.get<ChatReadState>().clearUnread(row(omar));
    EVENTUALLY(!shown().contains("Omar: " + QString(180, 'x')));
    await(store->inbox.mute(row(omar)));
    say(omar, "omar", "Psst");
    say(hana, "hana", "Noon?");
    EVENTUALLY(shown() == QStringList("Hana: Noon?"));
    // Move Hana's chat out of the loaded part of the inbox.
    for (int number = 0; number < 50; ++number)
        nora.service.group("Circle", {"nora", "hana"});
    await(store->inbox.load({}));
    EVENTUALLY(!store->inbox.row(hana));
    EXPECT_EQ(shown().size(), 1);
    await(store->session.get<ChatReadState>().markAllAsRead());
    EVENTUALLY(desktop.shown.empty());

    const auto circle = store->inbox.chats.value().front().conversationId;
    say(circle, "hana", "One?");
    EVENTUALLY(shown() == QStringList("Circle: Hana · One?"));
    store->session.end();
    EVENTUALLY(desktop.shown.empty());
}

TEST_F(ChatAlertsTest, PlayOneSoundForSeveralMessages) {
    nora.service.say(hana, "hana", "Lunch?");
    nora.service.say(omar, "omar", "Lunch?");
    EVENTUALLY((clock.advance(10ms), desktop.shown.size() == 2));
    EXPECT_EQ(std::ranges::count_if(
                  desktop.shown, [](const auto& entry) { return entry.second.hints.contains("sound-name"); }),
              1);
}

TEST_F(ChatAlertsTest, DisappearWhenTheChatIsReadElsewhere) {
    say(hana, "hana", "Lunch?");
    number();
    // Move Hana's chat out of the loaded part of the inbox.
    for (int number = 0; number < 50; ++number) {
        const auto name = QStringLiteral("friend%1").arg(number);
        nora.service.say(nora.service.direct("nora", name), name, "Hi");
    }
    EVENTUALLY((clock.advance(10ms), row(hana) == Chat()));
    EXPECT_TRUE(shown().contains("Hana: Lunch?"));
    nora.service.chats.read(*nora.service.world.chats.find(hana), nora.service.id("nora"), 2);
    EVENTUALLY(!shown().contains("Hana: Lunch?"));
}

TEST_F(ChatAlertsTest, FollowThePreferences) {
    // If the preferences can't be loaded, the last known ones apply.
    say(hana, "hana", "One");
    EVENTUALLY(shown() == QStringList("Hana: One"));
    server().fault("GET", alertsRoute, {.kind = Fault::refused, .status = 503});
    say(hana, "hana", "Two");
    EVENTUALLY(shown() == QStringList("Hana: Two"));
    server().removeFault("GET", alertsRoute);

    // Only mentions are on, so the message has to be loaded. The service may not have it yet.
    choose("messages", false);
    const auto group = nora.service.group("Lunch", {"omar", "nora", "hana"});
    say(group, "omar", "Anybody?");
    EVENTUALLY(requests(messageRoute) == 1);
    server().fault("GET", messageRoute, {.kind = Fault::refused, .status = 503});
    say(group, "omar", "Nora?");
    EVENTUALLY(requests(messageRoute) == 2);
    change(*row(group).lastMessageId,
           [&](service::Message& message) { message.mentions = {nora.service.id("nora")}; });
    server().removeFault("GET", messageRoute);
    EVENTUALLY((clock.advance(10ms), shown().contains("Lunch: Omar · Nora?")));
    EXPECT_EQ(shown().filter("Anybody").size(), 0);

    choose("messages", true);
    await(store->session.perform(
        APIRequest("/notifications/settings", HTTPMethod::patch).json({{"mute_all", true}})));
    const auto read = requests(alertsRoute);
    say(omar, "omar", "Three");
    EVENTUALLY(requests(alertsRoute) > read);
    clock.advance(6s);
    EXPECT_EQ(shown().filter("Three").size(), 0);
}

TEST_F(ChatAlertsTest, CanBeAnswered) {
    say(hana, "hana", "Lunch?");
    const auto lunch = number();
    EXPECT_EQ(desktop.shown.at(lunch).actions.sliced(2),
              QStringList({"inline-reply", "Reply", "chat.read", "Mark as Read"}));
    Q_EMIT desktop.NotificationReplied(lunch, "  \n");
    Q_EMIT desktop.NotificationReplied(lunch, " Noon! ");
    EVENTUALLY(nora.service.chats.history(hana).size() == 3);
    EVENTUALLY(row(hana).lastMessagePreview == u"Noon!");
    EVENTUALLY(desktop.shown.empty() && row(hana).unreadCount == 0);

    say(omar, "omar", "Hello?");
    const auto hello = number();
    Q_EMIT desktop.ActionInvoked(hello, "default");
    auto& destination = store->session.get<ChatDestination>();
    EVENTUALLY((destination.place.value() == ChatDestination::Place{omar, row(omar).lastMessageId}));
    Q_EMIT desktop.ActionInvoked(hello, "chat.read");
    EVENTUALLY(row(omar).unreadCount == 0);
}

TEST_F(ChatAlertsTest, RetryRepliesAfterAnOutage) {
    say(hana, "hana", "Lunch?");
    const auto lunch = number();
    server().fault("POST", messagesRoute, {.kind = Fault::refused, .status = 503});
    Q_EMIT desktop.NotificationReplied(lunch, "Noon!");
    EVENTUALLY(!server().requests("POST", messagesRoute).empty());
    server().removeFault("POST", messagesRoute);
    EVENTUALLY((clock.advance(200ms), nora.service.chats.history(hana).size() == 3));
}

TEST_F(ChatAlertsTest, CanBeAnsweredBeforeTheSignInIsRestored) {
    const auto tell = [&](const QString& action, const QString& text) {
        Q_EMIT DesktopNotifications::shared().answered(
            ChatAlerts::notification(row(hana), store->session.account.id, {}), action, text);
    };
    store->session.end();
    tell("chat.reply", "Later");
    start();
    store->session.get<ChatAlerts>();
    EVENTUALLY(nora.service.chats.history(hana).size() == 2);
}
