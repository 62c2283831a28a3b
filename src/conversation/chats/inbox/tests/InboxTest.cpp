#include "AlertResponses.h"
#include "AskReplies.h"
#include "ChatAlertAction.h"
#include "ChatDeliveryQueue.h"
#include "ChatDraft.h"
#include "ChatInboxViewModel.h"
#include "ChatReadState.h"
#include "Files.h"
#include "GroupExit.h"
#include "InboxLookup.h"
#include "Membership.h"
#include "NetworkError.h"
#include "NewChats.h"
#include "Outbox.h"
#include "StoreTest.h"
#include "UnsentChats.h"

#include <QTemporaryDir>
#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

const QByteArray settingsRoute = "/api/v1/conversations/{id}/settings";

class InboxTest : public StoreTest {
protected:
    std::vector<QString> addChats(int number) {
        std::vector<QString> ids;
        for (int chat = 0; chat < number; ++chat) {
            const auto name = QStringLiteral("friend%1").arg(chat);
            ids.push_back(nora.service.direct("nora", name));
            nora.service.say(ids.back(), name, "Hi");
        }
        return ids;
    }
    QString post(const QString& chat, service::Chats::Draft draft) {
        draft.author = nora.service.id("hana");
        return nora.service.chats.post(*nora.service.world.chats.find(chat), draft).id;
    }
    /// Starts loading two pages. The second one is held back until the test calls `removeFault`.
    auto loadHeld(TaskScope& view) {
        const auto before = requests(inboxRoute);
        const auto loading = view.start(store->inbox.load({}));
        EVENTUALLY(requests(inboxRoute) == before + 1);
        server().fault("GET", inboxRoute, {.kind = Fault::held});
        EVENTUALLY(requests(inboxRoute) == before + 2);
        return loading;
    }
};

template <class Error>
QString textOfError(const std::function<void()>& work) {
    try {
        work();
    } catch (const Error& error) {
        return error.description();
    }
    return {};
}

} // namespace

TEST_F(InboxTest, LoadsPageByPage) {
    addChats(100);
    await(store->inbox.load({}));
    EXPECT_EQ(store->inbox.chats.value().size(), 50u);
    EXPECT_TRUE(store->inbox.more);
    await(store->inbox.load({.older = true}));
    EXPECT_EQ(store->inbox.chats.value().size(), 100u);
    // Everything that was shown is loaded again, also after a restart.
    start();
    await(store->inbox.load({}));
    EXPECT_EQ(store->inbox.chats.value().size(), 100u);
    await(store->inbox.load({.older = true}));
    EXPECT_EQ(store->inbox.chats.value().size(), 102u);
    EXPECT_FALSE(store->inbox.more);
    EXPECT_EQ(store->inbox.chats.value().back().conversationId, hana);
}

TEST_F(InboxTest, LoadsAnOlderPageThatIsRequestedDuringAnotherLoad) {
    addChats(100);
    await(store->inbox.load({}));
    server().fault("GET", inboxRoute, {.kind = Fault::held});
    TaskScope view;
    const auto loading = view.start(store->inbox.load({}));
    ChatInboxViewModel list;
    list.chats = store;
    EVENTUALLY(store->inbox.loading);
    EXPECT_FALSE(list.loadingPage);
    list.loadPage();
    EVENTUALLY(list.loadingPage);
    server().removeFault("GET", inboxRoute);
    EVENTUALLY(!loading);
    EXPECT_EQ(store->inbox.chats.value().size(), 100u);
    EXPECT_FALSE(list.loadingPage);
}

TEST_F(InboxTest, DiscardsRowsThatAreOlderThanALocalChange) {
    await(store->inbox.load({}));
    server().fault("GET", inboxRoute, {.kind = Fault::held, .times = 1});
    TaskScope view;
    const auto loading = view.start(store->inbox.load({}));
    const auto before = requests(inboxRoute);
    EVENTUALLY(requests(inboxRoute) > before);
    await(store->inbox.mute(row(hana)));
    EXPECT_EQ(row(hana).muteNotifications, true);
    server().removeFault("GET", inboxRoute);
    EVENTUALLY(!loading);
    EXPECT_EQ(requests(inboxRoute), before + 2);
    EXPECT_EQ(row(hana).muteNotifications, true);
}

TEST_F(InboxTest, ReadingAChatDoesNotDelayNewMessages) {
    await(store->inbox.load({}));
    nora.service.say(omar, "omar", "Lunch?");
    bool hasCome = false, isUnreadAgain = false;
    const auto before = requests(inboxRoute);
    QObject::connect(&store->inbox, &Inbox::rowsLoaded, [&] {
        hasCome |= requests(inboxRoute) == before + 1 && row(omar).lastMessagePreview == "Lunch?";
        isUnreadAgain |= row(hana).unreadCount > 0;
    });
    server().fault("GET", inboxRoute, {.kind = Fault::dripped, .span = 300ms, .times = 1});
    TaskScope view;
    const auto loading = view.start(store->inbox.load({}));
    EVENTUALLY(requests(inboxRoute) > before);
    store->session.get<ChatReadState>().clearUnread(row(hana));
    EVENTUALLY(!loading);
    EXPECT_TRUE(hasCome);
    EXPECT_FALSE(isUnreadAgain);
}

TEST_F(InboxTest, KeepsAChatThatMovesUpBetweenTwoPages) {
    addChats(60);
    connect();
    await(store->inbox.load({.older = true}));
    TaskScope view;
    const auto loading = loadHeld(view);
    bool received = false;
    QObject::connect(&store->events, &ChatEvents::received, [&] { received = true; });
    nora.service.say(hana, "hana", "Hello again");
    EVENTUALLY(received);
    // The event triggers another load, which has to wait for this one.
    clock.advance(150ms);
    runReadyTasks();
    bool wasMissed = false;
    QObject::connect(&store->inbox, &Inbox::rowsLoaded, [&] { wasMissed |= row(hana) == Chat(); });
    server().removeFault("GET", inboxRoute);
    EVENTUALLY(!loading);
    EXPECT_FALSE(wasMissed);
    EVENTUALLY(row(hana).lastMessagePreview == "Hello again");
}

TEST_F(InboxTest, KeepsLocalChangesDuringALoad) {
    addChats(60);
    const auto group = nora.service.group("Trip", {"hana", "nora"});
    nora.service.say(group, "hana", "Where to?");
    await(store->inbox.load({}));
    await(store->inbox.load({.older = true}));
    const auto chat = open(group);
    await(store->loadDetails(chat));

    TaskScope view;
    const auto loading = loadHeld(view);
    const auto ines = await(store->session.get<NewChats>().directChat({.id = nora.service.id("ines")}));
    await(store->exitGroup(chat, GroupExit::leave));
    bool wasUndone = false;
    QObject::connect(&store->inbox, &Inbox::rowsLoaded,
                     [&] { wasUndone |= row(group) != Chat() || row(ines.conversationId) == Chat(); });
    server().removeFault("GET", inboxRoute);
    EVENTUALLY(!loading);
    EXPECT_FALSE(wasUndone);
}

TEST_F(InboxTest, ShowsANewChatAtTheTop) {
    await(store->inbox.load({}));
    clock.setDateTime(nora.service.world.now());
    const auto chat = await(store->session.get<NewChats>().directChat({.id = nora.service.id("ines")}));
    // The service may omit the time at which the chat was created.
    nora.service.world.chats.edit(chat.conversationId).created.reset();
    const auto first = [&] {
        await(store->inbox.load({}));
        return store->inbox.chats.value().front().conversationId;
    };
    EXPECT_EQ(first(), chat.conversationId);
    start();
    EXPECT_EQ(first(), chat.conversationId);
    nora.service.say(hana, "hana", "New");
    EXPECT_EQ(first(), hana);
}

// If the reply to the creation is lost, the list may show the group before the creation is repeated.
TEST_F(InboxTest, ShowsANewGroupAtTheTopEvenIfItWasListedBefore) {
    const auto group = nora.service.group("Trip", {"nora", "hana"});
    nora.service.world.chats.edit(group).created.reset();
    await(store->inbox.load({}));
    ASSERT_NE(store->inbox.chats.value().front().conversationId, group);
    clock.setDateTime(nora.service.world.now().addSecs(1));
    store->session.get<NewChats>().createdGroup(group, "Trip");
    EXPECT_EQ(store->inbox.chats.value().front().conversationId, group);
    await(store->inbox.load({}));
    EXPECT_EQ(store->inbox.chats.value().front().conversationId, group);
}

TEST_F(InboxTest, PinsChatsAndReportsFailures) {
    await(store->inbox.load({}));
    EXPECT_EQ(store->inbox.chats.value().front().conversationId, omar);
    await(store->inbox.pin(row(hana)));
    EXPECT_EQ(store->inbox.chats.value().front().conversationId, hana);
    server().fault("PATCH", settingsRoute, {.kind = Fault::refused, .status = 400, .times = 1});
    await(store->inbox.pin(row(hana)));
    EXPECT_EQ(store->inbox.error.value(), "Broken for a test.");
    EXPECT_TRUE(row(hana).pinned);
}

TEST_F(InboxTest, UnpinsAnOpenChatBeyondTheLoadedRows) {
    await(store->inbox.load({}));
    await(store->inbox.pin(row(hana)));
    addChats(60);
    await(store->inbox.load({}));
    const auto chat = open(hana);
    await(store->inbox.changePin(chat->chat));
    // The chat is no longer part of the first page.
    EXPECT_EQ(row(hana), Chat());
    EXPECT_FALSE(chat->chat.value().pinned);
}

TEST_F(InboxTest, ShowsAPreviewOfANudge) {
    connect();
    const auto id = nora.service.id("nora");
    post(hana,
         {.content = {{"content_type", "tickle"}, {"target_display_name", "Nora"}, {"target_is_vyn", false}},
          .mentions = {id}});
    EVENTUALLY((clock.advance(50ms), row(hana).preview(id) == "Hana tickled you"));
    nora.service.say(hana, "hana", "Lunch?");
    EVENTUALLY((clock.advance(50ms), row(hana).preview(id) == "Lunch?"));
}

TEST_F(InboxTest, AcceptsFilesDroppedOnARow) {
    await(store->inbox.load({}));
    const QTemporaryDir folder;
    const auto path = folder.filePath("notes.txt");
    Files::write(path, "notes");
    const auto file = QUrl::fromLocalFile(path);
    ChatInboxViewModel list;
    list.chats = store;
    auto rejoined = row(hana);
    rejoined.historyMembershipId = "other";
    list.drop(rejoined, {file});
    list.drop(row(hana), {file, QUrl("https://example.com")});
    EXPECT_FALSE(store->active.value());

    list.drop(row(hana), {file});
    ASSERT_TRUE(store->active.value());
    EXPECT_EQ(store->active->id(), hana);
    EVENTUALLY(store->active->draft.saved().files.size() == 1);
}

TEST_F(InboxTest, HidesAChatUntilAnImportantMessageArrives) {
    await(store->inbox.load({}));
    open(hana);
    store->hideChat(row(hana));
    EXPECT_FALSE(store->active.value());
    EXPECT_EQ(store->inbox.hidden.undo.value(), hana);
    const auto isHidden = [&] {
        await(store->inbox.load({}));
        return store->inbox.hidden.contains(hana);
    };
    EXPECT_TRUE(isHidden());
    post(hana, {.content = service::textContent("A step"), .role = "tool"});
    EXPECT_TRUE(isHidden());
    start();
    EXPECT_TRUE(isHidden());
    post(hana, {.content = service::textContent("Lunch?")});
    EXPECT_FALSE(isHidden());

    // The newest message arrived after the user had decided to hide the chat.
    const auto seen = row(hana);
    post(hana, {.content = service::textContent("Or dinner?")});
    await(store->inbox.load({}));
    store->hideChat(seen);
    EXPECT_FALSE(store->inbox.hidden.contains(hana));
}

TEST_F(InboxTest, LoadsMessagesOfHiddenChatsOnlyIfNecessary) {
    const auto hide = [&] {
        store->inbox.hidden.hide({.conversationId = hana,
                                  .type = "direct",
                                  .lastMessageAt = "2025-01-01T00:00:00Z",
                                  .lastMessageId = hello,
                                  .latestSequenceId = 1});
        return store->inbox.hidden.contains(hana);
    };
    const auto row = [&](const QString& message, std::optional<qint64> latest, std::optional<qint64> last,
                         const QString& at = "2025-01-01T00:00:00Z") {
        return Chat{.conversationId = hana,
                    .type = "direct",
                    .lastMessageAt = at,
                    .lastMessageId = message,
                    .latestSequenceId = latest,
                    .lastMessageSequenceId = last};
    };
    const std::tuple<Chat, bool> cases[] = {
        {row(hello, 5, 5), true},     {row("other", 1, {}), true},
        {row("other", 2, 1), true},   {row("other", 2, 2), false},
        {row("other", {}, {}), true}, {row("other", {}, {}, "2025-01-01T00:00:00.5Z"), false},
    };
    for (const auto& [fresh, stays] : cases) {
        ASSERT_TRUE(hide());
        store->inbox.hidden.refresh({fresh});
        EXPECT_EQ(store->inbox.hidden.contains(hana), stays);
    }

    ASSERT_TRUE(hide());
    const QJsonObject activity{{"content_type", "activity"}, {"event_type", "member_joined"}};
    const QJsonObject failure{{"content_type", "activity"}, {"event_type", "agent_message_failed"}};
    const auto joined = post(hana, {.content = activity});
    const auto failed = post(hana, {.content = failure});
    const QByteArray messageRoute = "/api/v1/messages/{message}";
    server().fault("GET", messageRoute, {.kind = Fault::refused, .status = 503, .times = 1});
    store->inbox.hidden.refresh({row(joined, 2, {})});
    EVENTUALLY((clock.advance(1s), requests(messageRoute) == 2));
    EXPECT_TRUE(store->inbox.hidden.contains(hana));
    store->inbox.hidden.refresh({row(failed, 3, {})});
    EVENTUALLY(!store->inbox.hidden.contains(hana));
}

TEST_F(InboxTest, OpensChatsWithPeople) {
    await(store->inbox.load({}));
    const auto person = [&](const QString& name) {
        return Person{.id = nora.service.id(name), .displayName = name};
    };
    EXPECT_EQ(await(store->session.get<NewChats>().directChat(person("hana"))).conversationId, hana);
    const auto chat = await(store->session.get<NewChats>().directChat(person("ines")));
    EXPECT_EQ(chat.title, "ines");
    EXPECT_EQ(store->inbox.chats.value().front(), chat);
    await(store->session.get<NewChats>().directChat(person("ines")));
    EXPECT_EQ(store->inbox.chats.value().size(), 3u);

    EXPECT_THROW(await(store->session.get<NewChats>().directChat(person("nora"))), Failure);

    EXPECT_EQ(store->session.get<NewChats>().createdGroup("new", "").title, "Group");
    EXPECT_EQ(textOfError<NetworkError>([&] { store->session.get<NewChats>().createdGroup(hana, "Group"); }),
              "Unexpected response. Try again.");
}

TEST_F(InboxTest, LeavesGroups) {
    const auto group = nora.service.group("Trip", {"hana", "nora"});
    nora.service.say(group, "hana", "Where to?");
    connect();
    const auto chat = open(group);
    store->prepareWindow(row(group));
    EXPECT_THROW(await(store->exitGroup(chat, GroupExit::leave)), NetworkError); // no details yet
    await(store->loadDetails(chat));
    EXPECT_THROW(await(store->exitGroup(chat, GroupExit::disband)), NetworkError);
    await(store->exitGroup(chat, GroupExit::leave));
    EXPECT_TRUE(chat->accessDenied);
    EXPECT_FALSE(store->active.value());
    EXPECT_TRUE(store->windows.value().empty());
    EXPECT_EQ(store->inbox.chats.value().size(), 2u);
    EXPECT_FALSE(store->retainedConversation(group));
}

TEST_F(InboxTest, AsksAnAgentFromOutsideOfTheWindow) {
    const auto& agent = nora.service.agent("Atlas", "nora");
    const auto id = nora.service.direct("nora", "atlas");
    const Chat chat{.conversationId = id, .type = "direct", .assistantId = agent.assistant};
    EXPECT_EQ(textOfError<NetworkError>([&] {
                  store->session.get<AskReplies>().ask({.draft = {.text = "?"}, .askingVyn = "other"}, chat);
              }),
              "This is no longer available to your account.");
    EXPECT_TRUE(store->inbox.chats.value().empty());
    store->session.get<AskReplies>().ask({.draft = {.text = "What is new?"}, .askingVyn = agent.assistant},
                                         chat);
    EXPECT_EQ(store->active->id(), id);
    EXPECT_EQ(store->askedChat.value(), id);
    EVENTUALLY(!nora.service.chats.history(id).empty());
    // The stored rows have been added.
    EVENTUALLY(store->inbox.chats.value().size() == 3);
}

TEST_F(InboxTest, HandlesRepliesToNotifications) {
    await(store->inbox.load({}));
    QString shown;
    QObject::connect(&store->session.get<AlertResponses>(), &AlertResponses::replyFailed,
                     [&](const QString& conversation) { shown = conversation; });
    const auto answer = [&](const QString& chat, const QString& message, const QString& text) {
        store->session.get<AlertResponses>().respond({.account = nora.service.id("nora"),
                                                      .conversation = chat,
                                                      .message = message,
                                                      .reply = text,
                                                      .snapshot = row(chat)});
    };
    answer(hana, hello, "Hi!");
    EVENTUALLY(nora.service.chats.history(hana).size() == 2);
    await(store->deliveryQueue.finishDelivery(hana));
    EXPECT_EQ(shown, "");
    server().fault("POST", messagesRoute, {.kind = Fault::refused, .status = 400});
    answer(omar, hey, "Hi!");
    EVENTUALLY(shown == omar);
    EXPECT_TRUE(UnsentChats::hasFailedSend(*store, omar));
    EVENTUALLY(row(omar).unreadCount == 0);
}

TEST_F(InboxTest, ListsUnsentChats) {
    const auto ids = addChats(55);
    await(store->inbox.load({}));
    const auto write = [&](const QString& id, bool failed) {
        Conversation chat(Chat{.conversationId = id, .type = "direct"}, nora.session());
        if (failed)
            chat.outbox.set({{.draft = {.text = "lost"}, .error = "No."}});
        else
            chat.draft.setSaved({.text = "half a thought"});
    };
    write(ids[54], false);
    write(ids[53], true);
    write(hana, false);
    const auto older = await(UnsentChats::older(store->session));
    ASSERT_EQ(older.size(), 1u);
    QStringList unsent;
    for (const auto& chat : UnsentChats::rows(store->inbox.chats, older, *store))
        unsent += chat.conversationId;
    EXPECT_EQ(unsent, (QStringList{ids[53], ids[54], hana}));
    EXPECT_EQ(UnsentChats::draftPreview(nora.service.id("nora"), hana), "half a thought");
}

TEST_F(InboxTest, ListsTheDraftOfADisbandedGroup) {
    const auto club = nora.service.group("Club", {"nora", "hana"});
    await(store->inbox.load({}));
    const auto chat = store->conversation(row(club));
    chat->draft.setSaved({.text = "half a thought"});
    nora.service.world.chats.remove(club);
    await(store->inbox.load({}));
    await(chat->membership.loadDetails(true));
    ASSERT_TRUE(chat->accessDenied);

    const auto unsent =
        UnsentChats::rows(store->inbox.chats, await(UnsentChats::older(store->session)), *store);
    ASSERT_EQ(unsent.size(), 1);
    EXPECT_EQ(unsent.front().conversationId, club);
    EXPECT_EQ(unsent.front().title, "Club");
}
