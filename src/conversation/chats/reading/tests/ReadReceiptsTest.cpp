#include "ChatReadState.h"
#include "KeyValueStore.h"
#include "StoreTest.h"

using service::Fault;

namespace {

const QByteArray readRoute = "/api/v1/user-conversations/{id}/read";
const QByteArray openRoute = "/api/v1/conversations/{id}/open";
const QByteArray readAllRoute = "/api/v1/user-conversations/read-all";

/// Nora has unread messages.
class ReadReceiptsTest : public StoreTest {
protected:
    void SetUp() override { await(store->inbox.load({})); }
    /// The number of unread messages, as counted by the service.
    int unread(const QString& id) {
        const auto& chat = *nora.service.world.chats.find(id);
        return nora.service.chats.unread(chat, *chat.member(nora.service.id("nora")));
    }
    size_t reports() {
        size_t count = server().requests("POST", readRoute).size();
        for (const auto& request : server().requests("POST", openRoute))
            count += !request.body.isEmpty();
        return count;
    }
    bool isOwed() {
        return KeyValueStore::standard().data("interruptedReads." + nora.service.id("nora")).has_value();
    }
};

} // namespace

TEST_F(ReadReceiptsTest, AreSentOnce) {
    connect();
    const auto chat = open(hana);
    store->session.get<ChatReadState>().acknowledge(chat, ChatReadReason::open);
    EVENTUALLY(!server().requests("POST", openRoute).empty());
    EXPECT_EQ(reports(), 0u);
    EXPECT_EQ(row(hana).unreadCount, 1);

    for (const auto reason : {ChatReadReason::openAndRead, ChatReadReason::read, ChatReadReason::read}) {
        store->session.get<ChatReadState>().acknowledge(chat, reason);
        EXPECT_EQ(row(hana).unreadCount, 0); // even before the service has confirmed it
    }
    EVENTUALLY(unread(hana) == 0 && store->inbox.unreadCount == 1 && !isOwed());
    EXPECT_EQ(reports(), 1u);
    // This chat isn't on the screen.
    store->select(row(omar));
    store->session.get<ChatReadState>().acknowledge(chat, ChatReadReason::read);
    EXPECT_EQ(reports(), 1u);
}

TEST_F(ReadReceiptsTest, AreRepeatedUntilTheServiceConfirms) {
    server().fault("POST", readRoute, {.kind = Fault::refused, .status = 503});
    store->session.get<ChatReadState>().clearUnread(row(hana));
    EVENTUALLY((clock.advance(300ms), reports() == 3));
    // The service still counts the message as unread, but the report is pending.
    await(store->inbox.load({}));
    EXPECT_EQ(row(hana).unreadCount, 0);
    server().removeFault("POST", readRoute);
    await(store->inbox.load({}));
    EVENTUALLY(unread(hana) == 0 && !isOwed());
}

TEST_F(ReadReceiptsTest, AreRepeatedAfterAnOutageWithoutALoadOfTheInbox) {
    server().fault("POST", readRoute, {.kind = Fault::refused, .status = 503});
    store->session.get<ChatReadState>().clearUnread(row(hana));
    EVENTUALLY((clock.advance(300ms), reports() == 3));
    const auto loads = server().requests("GET", "/api/v1/conversations/inbox").size();
    server().removeFault("POST", readRoute);
    EVENTUALLY((clock.advance(300ms), unread(hana) == 0 && !isOwed()));
    EXPECT_EQ(server().requests("GET", "/api/v1/conversations/inbox").size(), loads);
}

TEST_F(ReadReceiptsTest, AreRepeatedAfterARestart) {
    // The program ends during the first attempt.
    server().fault("POST", readRoute, {.kind = Fault::held});
    store->session.get<ChatReadState>().clearUnread(row(hana));
    EVENTUALLY(reports() == 1);
    nora.session().end();
    EXPECT_TRUE(isOwed());

    start();
    await(store->inbox.load({}));
    EVENTUALLY(reports() == 2);
    EXPECT_EQ(row(hana).unreadCount, 0);
    server().removeFault("POST", readRoute);
    EVENTUALLY(unread(hana) == 0 && !isOwed());
}

TEST_F(ReadReceiptsTest, AreKeptForChatsBeyondTheLoadedPages) {
    server().fault("POST", readRoute, {.kind = Fault::refused, .status = 503});
    store->session.get<ChatReadState>().clearUnread(row(hana));
    EVENTUALLY(reports() == 1);
    nora.session().end();
    for (int number = 0; number < 50; ++number) {
        const auto name = QStringLiteral("friend%1").arg(number);
        nora.service.say(nora.service.direct("nora", name), name, "Hi");
    }
    server().removeFault("POST", readRoute);

    start();
    bool complete = true;
    QObject::connect(&store->inbox, &Inbox::rowsLoaded,
                     [&](const Inbox::Loaded& change) { complete = change.complete; });
    await(store->inbox.load({}));
    EXPECT_FALSE(complete);
    EXPECT_EQ(row(hana), Chat());
    EXPECT_TRUE(isOwed());
    await(store->inbox.load({.older = true}));
    EXPECT_TRUE(complete);
    EVENTUALLY(unread(hana) == 0 && !isOwed());
}

TEST_F(ReadReceiptsTest, AreDroppedWhenTheChatHasChanged) {
    server().fault("POST", readRoute, {.kind = Fault::refused, .status = 503});
    store->session.get<ChatReadState>().clearUnread(row(hana));
    EVENTUALLY(reports() == 1);
    nora.session().end();
    nora.service.chats.clear(*nora.service.world.chats.find(hana), nora.service.id("nora"), 1);
    nora.service.say(hana, "hana", "New");
    start();
    await(store->inbox.load({}));
    EXPECT_FALSE(isOwed());
    EXPECT_EQ(row(hana).unreadCount, 1);
}

TEST_F(ReadReceiptsTest, AreRepeatedForMessagesAfterAClear) {
    connect();
    const auto chat = open(hana);
    nora.service.say(hana, "hana", "New");
    EVENTUALLY((clock.advance(50ms), texts(*chat).size() == 2));
    server().fault("POST", readRoute, {.kind = Fault::refused, .status = 503});
    store->session.get<ChatReadState>().acknowledge(chat, ChatReadReason::read);
    EVENTUALLY(reports() == 1);
    nora.service.chats.clear(*nora.service.world.chats.find(hana), nora.service.id("nora"), 1);
    EVENTUALLY(texts(*chat) == QStringList{"New"});
    server().removeFault("POST", readRoute);
    store->session.get<ChatReadState>().acknowledge(chat, ChatReadReason::read);
    EVENTUALLY(unread(hana) == 0 && !isOwed());
}

TEST_F(ReadReceiptsTest, RestoreTheUnreadCountWhenRefused) {
    server().fault("POST", readRoute, {.kind = Fault::refused, .status = 400, .times = 1});
    store->session.get<ChatReadState>().clearUnread(row(hana));
    EXPECT_EQ(row(hana).unreadCount, 0);
    EVENTUALLY(row(hana).unreadCount == 1);
    EXPECT_EQ(store->inbox.error.value(), "Couldn’t mark the message as read.");
    EXPECT_FALSE(isOwed());
}

TEST_F(ReadReceiptsTest, MarkAllChatsAsRead) {
    store->inbox.marks.mark(omar, true);
    server().fault("POST", readAllRoute, {.kind = Fault::refused, .status = 503, .times = 1});
    EXPECT_THROW(await(store->session.get<ChatReadState>().markAllAsRead()), Failure);
    EXPECT_TRUE(store->inbox.marks.contains(omar));
    EXPECT_EQ(row(hana).unreadCount, 1);

    // The menu that started this is closed.
    server().fault("POST", readAllRoute, {.kind = Fault::held});
    {
        TaskScope menu;
        menu.start(store->session.get<ChatReadState>().markAllAsRead());
        EVENTUALLY(store->inbox.marks.clearingUnread());
    }
    store->inbox.marks.mark(hana, true);
    server().removeFault("POST", readAllRoute);
    EVENTUALLY(!store->inbox.marks.clearingUnread() && !store->inbox.loading);
    EXPECT_EQ(unread(hana) + unread(omar), 0);
    EXPECT_EQ(row(hana).unreadCount, 0);
    EXPECT_TRUE(store->inbox.marks.contains(hana));
    EXPECT_FALSE(store->inbox.marks.contains(omar));

    server().fault("POST", readAllRoute, {.kind = Fault::handledThenCut, .times = 1});
    EXPECT_NO_THROW(await(store->session.get<ChatReadState>().markAllAsRead()));
    EXPECT_FALSE(store->inbox.marks.contains(hana));
}
