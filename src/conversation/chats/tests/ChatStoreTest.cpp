#include "ChatDeliveryQueue.h"
#include "ChatDestination.h"
#include "ChatDraft.h"
#include "ChatReadState.h"
#include "NewAttachment.h"
#include "Outbox.h"
#include "RecentChats.h"
#include "StoreTest.h"

#include "Typing.h"
#include <QImage>
#include <QTimer>

#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

using ChatStoreTest = StoreTest;

TEST_F(ChatStoreTest, ShowsStoredChatsWithoutTheService) {
    await(store->inbox.load({}));
    open(hana);
    server().fault("GET", inboxRoute, {.kind = Fault::refused, .status = 503});
    start();
    EXPECT_TRUE(store->inbox.chats.value().empty()); // the disk is read in the background
    EVENTUALLY(store->active.value());
    EXPECT_EQ(store->active->id(), hana);
    EXPECT_EQ(store->inbox.chats.value().size(), 2u);

    await(store->inbox.load({}));
    EXPECT_EQ(store->inbox.error.value(), "Offline. Showing recent chats.");
    EXPECT_TRUE(store->inbox.offline.value());
    EXPECT_EQ(row(omar).lastMessagePreview, "Hey");

    server().removeFault("GET", inboxRoute);
    nora.service.say(omar, "omar", "Still there?");
    EVENTUALLY((clock.advance(1s), !store->inbox.offline));
    EXPECT_EQ(row(omar).lastMessagePreview, "Still there?");
    EXPECT_EQ(store->inbox.error.value(), "");
}

TEST_F(ChatStoreTest, DoesNotReopenAChatThatCrashedTheProgram) {
    await(store->inbox.load({}));
    open(hana);
    start();
    EVENTUALLY(store->restored);
    EXPECT_TRUE(store->active.value());
    // After a crash, this is what the next start finds on the disk.
    EXPECT_FALSE(await(RecentChats::of(store->session)->takeLast()));
}

TEST_F(ChatStoreTest, SavesTheOpenChatBeforeTheSessionEnds) {
    await(store->inbox.load({}));
    open(hana);
    QTimer::singleShot(0, [] { QCoreApplication::quit(); });
    QCoreApplication::exec();
    const auto last = await(RecentChats::of(store->session)->takeLast());
    ASSERT_TRUE(last);
    EXPECT_EQ(last->conversationId, hana);
}

TEST_F(ChatStoreTest, ARequestedChatReplacesTheLastOne) {
    await(store->inbox.load({}));
    open(hana);
    start();
    store->session.get<ChatDestination>().open(omar);
    EVENTUALLY(store->restored);
    EXPECT_FALSE(store->active.value());
}

TEST_F(ChatStoreTest, UpdatesAfterEvents) {
    connect();
    const auto chat = open(hana);
    const auto again = nora.service.say(hana, "hana", "Are you there?");
    EVENTUALLY((clock.advance(50ms), texts(*chat).size() == 2));
    EVENTUALLY((clock.advance(50ms), row(hana).lastMessagePreview == "Are you there?"));

    change(again, [](service::Message& message) { message.content = service::textContent("Hello?"); });
    EVENTUALLY((clock.advance(50ms), texts(*chat) == (QStringList{"Hello", "Hello?"})));
    EVENTUALLY(!chat->historySync.loading);
    const auto& message = *nora.service.world.messages.find(again);
    nora.service.chats.react(message, nora.service.id("hana"), "👋", true);
    EVENTUALLY(chat->history.loaded().message(again)->hasReaction("👋", nora.service.id("hana")));
    nora.service.chats.remove(message, nora.service.id("nora"));
    EVENTUALLY(texts(*chat) == QStringList{"Hello"});
}

TEST_F(ChatStoreTest, SendsUnsentMessagesOfAnEarlierRun) {
    await(store->inbox.load({}));
    const auto chat = open(hana);
    server().fault("POST", messagesRoute, {.kind = Fault::refused, .status = 503});
    chat->outbox.add({{.draft = {.text = "one"}}, {.draft = {.text = "two"}}});
    store->deliveryQueue.deliver(chat);
    await(store->deliveryQueue.finishDelivery(hana), [&] { clock.advance(1s); });

    open(omar);
    start();
    server().removeFault("POST", messagesRoute);
    connect();
    EVENTUALLY((clock.advance(50ms), nora.service.chats.history(hana).size() == 3));
}

TEST_F(ChatStoreTest, FindsChatsWithUnsentMessagesAfterAFailedAttempt) {
    await(store->inbox.load({}));
    const auto chat = open(hana);
    server().fault("POST", messagesRoute, {.kind = Fault::refused, .status = 503});
    chat->outbox.add({{.draft = {.text = "one"}}});
    store->deliveryQueue.deliver(chat);
    await(store->deliveryQueue.finishDelivery(hana), [&] { clock.advance(1s); });
    open(omar);
    server().removeFault("POST", messagesRoute);
    // The chat is no longer part of the first page of the inbox.
    for (int number = 0; number < 50; ++number) {
        const auto name = QStringLiteral("friend%1").arg(number);
        nora.service.say(nora.service.direct("nora", name), name, "Hi");
    }
    await(store->inbox.load({}));
    start();
    bool isLost = false;
    QObject::connect(&store->inbox, &Inbox::rowsLoaded, [&] {
        if (!std::exchange(isLost, true))
            server().fault("GET", inboxRoute, {.kind = Fault::refused, .status = 503, .times = 1});
    });
    EVENTUALLY((await(store->inbox.load({})), nora.service.chats.history(hana).size() == 2));
}

TEST_F(ChatStoreTest, SendsMessagesBeforeTheInboxIsReloaded) {
    connect();
    const auto chat = open(hana);
    server().fault("POST", messagesRoute, {.kind = Fault::refused, .status = 503});
    chat->outbox.add({{.draft = {.text = "one"}}});
    store->deliveryQueue.deliver(chat);
    await(store->deliveryQueue.finishDelivery(hana), [&] { clock.advance(1s); });

    server().fault("GET", inboxRoute, {.kind = Fault::refused, .status = 503});
    server().removeFault("POST", messagesRoute);
    nora.service.drop("nora");
    EVENTUALLY((clock.advance(1s), nora.service.chats.history(hana).size() == 2));
}

TEST_F(ChatStoreTest, LoadsOnceForSeveralEvents) {
    connect();
    const auto chat = open(hana);
    const auto inboxes = requests(inboxRoute);
    const auto pages = requests(messagesRoute);
    int events = 0;
    QObject::connect(&store->events, &ChatEvents::received, [&] { ++events; });
    for (int number = 0; number < 5; ++number) {
        nora.service.say(hana, "hana", QString::number(number));
        nora.service.say(omar, "omar", QString::number(number));
    }
    EVENTUALLY(events == 10);
    clock.advance(150ms);
    EVENTUALLY(texts(*chat).size() == 6 && !store->inbox.loading);
    EXPECT_EQ(requests(inboxRoute), inboxes + 1);
    EXPECT_EQ(requests(messagesRoute), pages + 1);
    EXPECT_EQ(row(omar).lastMessagePreview, "4");
}

TEST_F(ChatStoreTest, ReloadsOnceForAMessageThatIsReadLate) {
    connect();
    const auto chat = open(hana);
    EVENTUALLY(store->inbox.unreadCount == 2 && !store->inbox.loading);
    int reads = 0;
    QObject::connect(&store->events, &ChatEvents::received,
                     [&](const ChatEvent& event) { reads += event.type == u"message.read"; });
    // The view has finished the layout of the message while the inbox is being loaded, or after that.
    for (const bool isLoading : {true, false}) {
        const auto inboxes = requests(inboxRoute);
        if (isLoading)
            server().fault("GET", inboxRoute, {.kind = Fault::dripped, .span = 300ms, .times = 1});
        const auto text = isLoading ? "A long text" : "Another one";
        nora.service.say(hana, "hana", text);
        EVENTUALLY((clock.advance(50ms), texts(*chat).back() == text && requests(inboxRoute) > inboxes &&
                                             store->inbox.loading == isLoading));
        reads = 0;
        store->session.get<ChatReadState>().acknowledge(chat, ChatReadReason::read);
        EVENTUALLY(reads == 1 && !store->inbox.loading && row(hana).lastMessagePreview == text);
        clock.advance(1s);
        runReadyTasks();
        EVENTUALLY(!store->inbox.loading && store->inbox.unreadCount == 1);
        EXPECT_EQ(requests(inboxRoute), inboxes + 1) << isLoading;
        EXPECT_EQ(row(hana).unreadCount, 0);
    }
}

TEST_F(ChatStoreTest, ReloadsOnceForASentMessage) {
    connect();
    const auto chat = open(hana);
    EVENTUALLY(store->inbox.unreadCount == 2);
    const auto counts = [&] {
        std::vector<size_t> counts;
        for (const QByteArray& route :
             {inboxRoute, messagesRoute, QByteArray("/api/v1/user-conversations/unread-count"),
              QByteArray("/api/v1/messages/{message}/status")})
            counts.push_back(requests(route));
        return counts;
    };
    auto expected = counts();
    for (auto& count : expected)
        ++count;
    // The event arrives before the response.
    server().fault("POST", messagesRoute, {.kind = Fault::dripped, .span = 100ms});
    chat->outbox.add({{.draft = {.text = "Hi"}}});
    store->deliveryQueue.deliver(chat);
    await(store->deliveryQueue.finishDelivery(hana));
    clock.advance(1s);
    EVENTUALLY(counts() == expected && row(hana).lastMessagePreview == "Hi");
    clock.advance(1s);
    EVENTUALLY(!store->inbox.loading && !chat->historySync.loading);
    EXPECT_EQ(counts(), expected);
}

TEST_F(ChatStoreTest, ReloadsAfterAnOutage) {
    connect();
    store->prepareWindow(row(omar));
    const auto chat = store->retainedConversation(omar);
    EVENTUALLY(!store->inbox.loading);
    for (const auto& route : {inboxRoute, messagesRoute})
        server().fault("GET", route, {.kind = Fault::refused, .status = 503});
    nora.service.drop("nora");
    nora.service.say(omar, "omar", "Missed");
    EVENTUALLY((clock.advance(1s), chat->historySync.offline()));
    for (const auto& route : {inboxRoute, messagesRoute})
        server().removeFault("GET", route);
    EVENTUALLY((clock.advance(1s), texts(*chat) == (QStringList{"Hey", "Missed"})));
}

TEST_F(ChatStoreTest, RetriesAnOlderPageAfterAnOutage) {
    for (int number = 0; number < 149; ++number)
        nora.service.say(hana, "hana", QString::number(number));
    connect();
    const auto chat = open(hana);
    EXPECT_EQ(chat->history.rows().size(), 100u);
    server().fault("GET", messagesRoute, {.kind = Fault::refused, .status = 503, .times = 2});
    await(chat->historySync.load({.older = true}));
    EXPECT_TRUE(chat->historySync.offline());
    EVENTUALLY((clock.advance(1s), chat->history.rows().size() == 150));
    EXPECT_EQ(chat->historySync.error.value(), "");
}

TEST_F(ChatStoreTest, KeepsRecentChatsInMemory) {
    std::vector<QString> ids{hana, omar};
    for (int number = 0; number < 6; ++number) {
        const auto name = QStringLiteral("friend%1").arg(number);
        ids.push_back(nora.service.direct("nora", name));
        nora.service.say(ids.back(), name, "Hi");
    }
    await(store->inbox.load({}));
    for (const auto& id : ids)
        store->select(row(id));
    runReadyTasks();
    std::vector<bool> held;
    for (const auto& id : ids)
        held.push_back(store->retainedConversation(id) != nullptr);
    EXPECT_THAT(held, ElementsAre(false, false, true, true, true, true, true, true));

    const auto last = store->retainedConversation(ids[6]);
    store->select(row(ids[6]));
    EXPECT_EQ(store->active.value(), last.get());
    store->select(std::nullopt);
    EXPECT_FALSE(store->active.value());
}

TEST_F(ChatStoreTest, KeepsAChatOpenWhileOneWindowShowsIt) {
    connect();
    const auto chat = open(hana);
    store->prepareWindow(row(hana));
    EXPECT_EQ(store->retainedConversation(hana), chat);
    const auto typing = [&] { return !chat->typing.people.value().empty(); };
    chat->typing.set(nora.service.id("hana"), true, Clock::date());
    store->closeWindow(*chat);
    EXPECT_TRUE(typing());
    store->prepareWindow(row(hana));
    store->select(std::nullopt);
    EXPECT_TRUE(typing());
    store->closeWindow(*chat);
    EXPECT_FALSE(typing());
}

TEST_F(ChatStoreTest, AddsFilesToTheDraftOfAClosedChat) {
    await(store->inbox.load({}));
    store->prepareWindow(row(hana));
    const std::weak_ptr chat = store->retainedConversation(hana);
    chat.lock()->draft.imports.add([] { return NewAttachment::pasted(QImage(4, 4, QImage::Format_RGB32)); });
    store->closeWindow(*chat.lock());
    EVENTUALLY(chat.expired());
    EXPECT_EQ(Conversation(row(hana), nora.session()).draft.saved().files.size(), 1u);
}

TEST_F(ChatStoreTest, IgnoresOutdatedDetailsForTheMuteSetting) {
    await(store->inbox.load({}));
    const auto chat = open(hana);
    await(store->loadDetails(chat));
    await(store->inbox.mute(row(hana)));
    const QByteArray detailsRoute = "/api/v1/conversations/{id}";
    server().fault("GET", detailsRoute, {.kind = Fault::refused, .status = 503, .times = 1});
    await(store->loadDetails(chat));
    EXPECT_EQ(row(hana).muteNotifications, true);
}

TEST_F(ChatStoreTest, ClearsOnlyOlderMessages) {
    connect();
    const auto clear = [&](const QString& id, qint64 through) {
        nora.service.chats.clear(*nora.service.world.chats.find(id), nora.service.id("nora"), through);
    };
    const auto chat = open(hana);
    nora.service.say(hana, "hana", "New");
    nora.service.say(omar, "omar", "New");
    EVENTUALLY((clock.advance(50ms), row(omar).unreadCount == 2 && texts(*chat).size() == 2));

    // Hold back the inbox, so that only the event reports the change.
    server().fault("GET", inboxRoute, {.kind = Fault::held});
    clear(hana, 1);
    clear(omar, 1);
    EVENTUALLY(row(omar).historyClearedSeq == 1);
    EXPECT_EQ(texts(*chat), QStringList{"New"});
    for (const auto& id : {hana, omar})
        EXPECT_EQ(row(id).lastMessagePreview, "New");
    clear(hana, 2);
    clear(omar, 2);
    EVENTUALLY(row(omar).historyClearedSeq == 2);
    EXPECT_TRUE(texts(*chat).isEmpty());
    for (const auto& id : {hana, omar}) {
        EXPECT_FALSE(row(id).lastMessagePreview);
        EXPECT_EQ(row(id).unreadCount, 0);
    }
    server().removeFault("GET", inboxRoute);
}

TEST_F(ChatStoreTest, StopsWhenTheSessionEnds) {
    connect();
    const auto chat = open(hana);
    store->prepareWindow(row(omar));
    await(nora.app.signOut());
    store->end();
    const auto before = requests(inboxRoute);
    nora.service.say(hana, "hana", "Too late");
    await(store->inbox.load({}));
    store->prepareWindow(row(omar));
    clock.advance(1min);
    EXPECT_EQ(requests(inboxRoute), before);
    EXPECT_TRUE(store->windows.value().empty());
    EXPECT_EQ(texts(*chat), QStringList{"Hello"});
}
