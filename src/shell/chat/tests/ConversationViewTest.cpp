#include "AskReplies.h"
#include "Channel.h"
#include "ChatDraft.h"
#include "ChatEvents.h"
#include "ChatJumps.h"
#include "ChatStore.h"
#include "ComputerSettings.h"
#include "Files.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageTranslations.h"
#include "Outbox.h"
#include "ReadingPositions.h"
#include "RecentChats.h"
#include "RecordedAnnouncements.h"
#include "RowHeights.h"
#include "SampleWorld.h"
#include "SignedInUser.h"
#include "SystemEvents.h"
#include "TestChats.h"
#include "ViewTest.h"

#include <QJsonDocument>
#include <QLocale>
#include <QMimeData>
#include <QTemporaryDir>
#include <algorithm>

using service::Fault;

namespace {

const QByteArray sentRoute = "/api/v1/conversations/{id}/messages";

/// Shows Nora's chats like the main window.
class ConversationViewTest : public ViewTest {
protected:
    ConversationViewTest() {
        start();
        settings().showScrollButton = true;
    }
    ~ConversationViewTest() override {
        show("Item {}");
        settings().showScrollButton = false;
    }

    ComputerSettings& settings() {
        return *engine.singletonInstance<ComputerSettings*>(qmlTypeId("Vyn", 1, 0, "ComputerSettings"));
    }

    void start() {
        show("Item {}");
        store = &nora.restart().get<ChatStore>();
        store->attachWindow();
        // Wait for the channel: without a main window, nothing loads the messages that arrive before it is
        // open.
        EVENTUALLY(store->inbox.loaded && store->events.isOpen());
        view = show(R"(Item {
                    id: window
                    required property ChatStore store
                    width: 700
                    height: 600
                    Repeater {
                        model: window.store.active ? [window.store.active] : []
                        ChatScreen {
                            required property Conversation modelData
                            anchors.fill: parent
                            store: window.store
                            room: modelData
                        }
                    }
                    Sheet {
                        objectName: "sheet"
                        title: "Above the chat"
                    }
                })",
                    {{"store", QVariant::fromValue(store)}});
    }
    Conversation& open(const QString& chat) {
        select(chat);
        EVENTUALLY(!store->active->historySync.initial() && store->active->membership.details.value());
        return *store->active.value();
    }
    void select(const QString& chat) {
        const auto row = [&] {
            return std::ranges::find(store->inbox.chats.value(), chat, &Chat::conversationId);
        };
        EVENTUALLY(row() != store->inbox.chats.value().end());
        store->select(*row());
    }
    QString written() const { return focused()->property("text").toString(); }
    QStringList arrived(const QString& chat) {
        QStringList texts;
        for (const auto* message : nora.service.chats.history(chat))
            texts += message->content["parts"][0]["text"].toString();
        return texts;
    }
    int unread(const QString& chat) {
        const auto id = nora.service.id("nora");
        const auto& record = nora.service.chats.chat(chat, id);
        return nora.service.chats.unread(record, *record.member(id));
    }
    void say(const QString& chat, int count) {
        for (int number = 1; number <= count; ++number)
            nora.service.say(chat, "hana", QStringLiteral("Message %1").arg(number));
    }
    void scrollUp() {
        auto* const list = named("Messages");
        list->setProperty("reducedMotion", true);
        list->forceActiveFocus();
        press(Qt::Key_PageUp);
        press(Qt::Key_PageUp);
        EVENTUALLY(named("Jump to latest"));
    }
    void drop(const QString& file) {
        QMimeData data;
        data.setUrls({QUrl::fromLocalFile(file)});
        QDragEnterEvent enter({300, 200}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &enter);
        QDropEvent drop({300, 200}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &drop);
    }
    bool isInView(const QString& message) {
        const auto* const item = named(message);
        const auto y = item ? item->mapToScene({}).y() : -1;
        return y > 52 && y < 540;
    }
    /// Hidden messages: the steps of an agent.
    void work(const QString& chat, int count) {
        for (int step = 0; step < count; ++step)
            nora.service.chats.post(
                *nora.service.world.chats.find(chat),
                {.author = nora.service.id("hana"), .content = service::textContent("step"), .role = "tool"});
    }
    void markRead(const QString& chat) {
        nora.service.chats.read(*nora.service.world.chats.find(chat), nora.service.id("nora"),
                                qint64(nora.service.chats.history(chat).size()));
    }
    void type(const QString& chat, const QString& name, bool active) {
        const auto id = nora.service.id(name);
        nora.service.hub.notifyChat(nora.service.chats.chat(chat, id),
                                    active ? "typing.started" : "typing.stopped", {{"user_id", id}}, id,
                                    true);
    }
    using ViewTest::type;

    QQuickItem* view = nullptr;
    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString team = nora.service.group("Team", {"nora", "hana", "omar"});
    ChatStore* store = nullptr;
};

} // namespace

TEST_F(ConversationViewTest, ShowsAMessageBeforeItIsSent) {
    open(hana);
    EXPECT_TRUE(named("No messages yet"));
    EXPECT_EQ(focusName(), "Message Hana");
    nora.service.server.fault("POST", sentRoute, {.kind = Fault::held});
    type("Hi");
    press(Qt::Key_Return, Qt::ControlModifier);
    EXPECT_EQ(written(), "");
    picture();
    EXPECT_TRUE(named("Hi"));
    EXPECT_FALSE(named("No messages yet"));
    nora.service.server.removeFault("POST", sentRoute);
    EVENTUALLY(arrived(hana) == QStringList{"Hi"});
    EVENTUALLY(store->active->outbox.sends().empty());
    EXPECT_TRUE(named("Hi"));
}

TEST_F(ConversationViewTest, ReleasesOldVersionsOfTheHistory) {
    auto& room = open(team);
    const auto hear = [&] {
        say(team, 1);
        await(room.historySync.load({}));
    };
    hear();
    // Each version of the history shares these.
    const auto& heights = room.get<RowHeights>().heights;
    const auto states = heights.use_count();
    for (int message = 0; message < 10; ++message)
        hear();
    EXPECT_EQ(room.history.rows().size(), 11);
    EXPECT_EQ(heights.use_count(), states);
}

TEST_F(ConversationViewTest, ShowsManyReactions) {
    for (const int count : {1, 25, 60}) {
        nora.service.say(team, "hana", QStringLiteral("Popular %1").arg(count));
        auto& reactions =
            nora.service.world.messages.edit(nora.service.chats.history(team).back()->id).reactions;
        for (int person = 0; person < count; ++person)
            reactions["👍"].push_back(QStringLiteral("person %1").arg(person));
    }
    start();
    open(team);
    EVENTUALLY(named("Popular 60"));
    picture();
    EXPECT_TRUE(named("Popular 60"));
}

TEST_F(ConversationViewTest, ReturnsARefusedMessageToTheComposer) {
    open(hana);
    nora.service.server.fault("POST", sentRoute, {.kind = Fault::refused, .status = 400, .times = 1});
    type("Hi");
    press(Qt::Key_Return, Qt::ControlModifier);
    EVENTUALLY(named("Edit"));
    named("Edit")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Space);
    type(" again");
    EXPECT_EQ(written(), "Hi again");
    press(Qt::Key_Return, Qt::ControlModifier);
    EVENTUALLY(arrived(hana) == QStringList{"Hi again"});
}

TEST_F(ConversationViewTest, KeepsADraftWhenSwitchingChatsAndAfterARestart) {
    open(hana);
    type("for Hana");
    open(team);
    EXPECT_EQ(written(), "");
    type("for all @om");
    press(Qt::Key_Return);
    open(hana);
    EXPECT_EQ(written(), "for Hana");
    start();
    EXPECT_EQ(open(team).draft.editor().mentions(), QStringList(nora.service.id("omar")));
    EXPECT_EQ(written(), "for all @Omar ");
    press(Qt::Key_Return, Qt::ControlModifier);
    EVENTUALLY(arrived(team).contains("for all @Omar"));
    EXPECT_FALSE(arrived(hana).contains("for Hana"));
}

TEST_F(ConversationViewTest, AnnouncesChangesToScreenReaders) {
    auto& room = open(hana);
    const RecordedAnnouncements announced;
    QStringList told;
    const auto hears = [&](const QString& words) {
        told += words;
        EVENTUALLY(announced.words == told) << announced.words.join("; ").toStdString();
    };
    EVENTUALLY(store->events.isOpen());
    nora.service.say(hana, "hana", "Before");
    hears("Hana: Before");

    nora.service.say(hana, "hana", "ok");
    const auto last = nora.service.say(hana, "hana", "ok");
    told += "Hana: ok";
    hears("Hana: ok");
    nora.service.chats.remove(*nora.service.world.messages.find(last), nora.service.id("nora"));
    EVENTUALLY(room.history.rows().size() == 2);
    nora.service.chats.post(
        *nora.service.world.chats.find(hana),
        {.author = nora.service.id("hana"),
         .content = {{"content_type", "tickle"}, {"target_display_name", "Nora"}, {"target_is_vyn", false}},
         .mentions = {nora.service.id("nora")}});
    hears("Hana tickled you");

    nora.service.server.fault("POST", "/api/v1/messages/{message}/translate",
                              {.kind = Fault::refused, .status = 200, .body = R"({"text":"Before now"})"});
    room.get<MessageTranslations>().translate(*room.history.rows().front());
    hears("Before now");
    EXPECT_TRUE(named("Hana: Before, Translation: Before now"));

    nora.service.server.fault("POST", sentRoute, {.kind = Fault::refused, .status = 400, .times = 1});
    type("Hi");
    press(Qt::Key_Return, Qt::ControlModifier);
    EVENTUALLY(room.outbox.failedSend());
    hears(*room.outbox.failedSend()->error);
}

TEST_F(ConversationViewTest, AcceptsDroppedFiles) {
    const auto& chat = open(hana);
    const QTemporaryDir folder;
    Files::write(folder.filePath("notes.txt"), "notes");
    drop(folder.filePath("notes.txt"));
    press(Qt::Key_Return, Qt::ControlModifier); // doesn't send without the file
    EVENTUALLY(named("notes.txt"));
    press(Qt::Key_Return, Qt::ControlModifier);
    EVENTUALLY(nora.service.chats.history(hana).size() == 1 && chat.outbox.sends().empty());

    // Files can also be dropped while messages are being selected.
    Files::write(folder.filePath("more.txt"), "more");
    QMetaObject::invokeMethod(
        named("Messages")->parentItem(), "open", Q_ARG(QString, "SelectPage"),
        Q_ARG(QVariant, QVariantMap({{"messageId", nora.service.chats.history(hana).front()->id}})));
    EVENTUALLY(named("Cancel"));
    drop(folder.filePath("more.txt"));
    EVENTUALLY(chat.draft.saved().files.size() == 1);
    press(Qt::Key_Escape);
    EVENTUALLY(named("more.txt"));
}

TEST_F(ConversationViewTest, ShowsWhoIsTyping) {
    const auto hello = nora.service.say(team, "hana", "Hello");
    open(team);
    EVENTUALLY(named("Hello"));
    EVENTUALLY((type(team, "omar", true), named("Omar is typing")));
    type(team, "hana", true);
    const QLocale locale;
    EVENTUALLY(named(locale.createSeparatedList({"Hana", "Omar"}) + " are typing") ||
               named(locale.createSeparatedList({"Omar", "Hana"}) + " are typing"));
    type(team, "omar", false);
    type(team, "hana", false);
    EVENTUALLY(!named("Hana is typing") && !named("Omar is typing"));
    open(hana);
    EVENTUALLY((type(hana, "hana", true), named("Typing")));
}

TEST_F(ConversationViewTest, MarksVisibleMessagesAsRead) {
    say(hana, 3);
    open(hana);
    EVENTUALLY(unread(hana) == 0);

    auto* const sheet = view->findChild<QObject*>("sheet");
    QMetaObject::invokeMethod(sheet, "open");
    EVENTUALLY(named("Above the chat"));
    say(hana, 1);
    EVENTUALLY(store->active->history.rows().size() == 4);
    runReadyTasks();
    picture();
    EXPECT_EQ(unread(hana), 1);
    QMetaObject::invokeMethod(sheet, "close");
    EVENTUALLY(unread(hana) == 0);
}

TEST_F(ConversationViewTest, ACoveredChatIsNotReadAndTakesNoKeys) {
    view->setWidth(500);
    say(team, 1);
    open(team);
    EVENTUALLY(unread(team) == 0);
    click(named("3 members"));
    EVENTUALLY(named("Search history") && !named("Messages"));
    type("Hello?");
    say(team, 1);
    EVENTUALLY(store->active->history.rows().size() == 2);
    runReadyTasks();
    picture();
    EXPECT_EQ(unread(team), 1);
    click(named("Close"));
    EVENTUALLY(unread(team) == 0);
    EXPECT_EQ(focusName(), "Message Team");
    EXPECT_EQ(written(), "");
}

// The window keeps the focus while the screen is locked.
TEST_F(ConversationViewTest, MarksNothingAsReadWhileTheScreenIsLocked) {
    store->windowActive = true;
    open(hana);
    say(hana, 1);
    EVENTUALLY(!store->active->history.rows().empty() && unread(hana) == 0);
    EXPECT_EQ(store->viewedRoom(), hana);

    SystemEvents::shared().setAway("locked", true);
    EXPECT_EQ(store->viewedRoom(), QString());
    say(hana, 2);
    EVENTUALLY(store->active->history.rows().size() == 3);
    runReadyTasks();
    picture();
    EXPECT_EQ(unread(hana), 2);

    SystemEvents::shared().setAway("locked", false);
    EXPECT_EQ(store->viewedRoom(), hana);
    EVENTUALLY(unread(hana) == 0);
}

TEST_F(ConversationViewTest, RestoresTheScrollPosition) {
    say(hana, 60);
    markRead(hana);
    open(hana);
    EVENTUALLY(isInView("Message 60"));
    scrollUp();
    EXPECT_FALSE(isInView("Message 60"));
    int left = 60;
    while (!isInView(QStringLiteral("Message %1").arg(left)))
        --left;
    const auto place = [&] {
        const auto* const message = named(QStringLiteral("Message %1").arg(left));
        return message ? std::optional(message->mapToScene({}).y()) : std::nullopt;
    };
    const auto before = place();
    open(team);
    open(hana);
    EVENTUALLY(place() == before);
    EXPECT_FALSE(isInView("Message 60"));
}

TEST_F(ConversationViewTest, KeepsTheScrollPositionWhileLoading) {
    say(hana, 60);
    markRead(hana);
    select(hana);
    auto& sync = store->active->historySync;
    // Another load was requested during the first one.
    QObject::connect(
        &sync, &HistorySync::pageMerged, &sync,
        [&] {
            nora.service.server.fault("GET", sentRoute, {.kind = Fault::held});
            sync.pendingLoad = HistorySync::PendingLoad::newest;
        },
        Qt::SingleShotConnection);
    EVENTUALLY(isInView("Message 60"));
    scrollUp();
    nora.service.server.removeFault("GET", sentRoute);
    EVENTUALLY(!sync.loading);
    runReadyTasks();
    picture();
    EXPECT_FALSE(isInView("Message 60"));
}

TEST_F(ConversationViewTest, KeepsTheScrollPositionWhenTheAccountChanges) {
    say(hana, 60);
    markRead(hana);
    open(hana);
    EVENTUALLY(isInView("Message 60"));
    scrollUp();
    nora.session().end();
    const auto kept = await(
        RecentChats(nora.service.id("nora")).read<std::map<QString, ReadingPosition>>("reading-positions"));
    EXPECT_TRUE(kept && kept->contains(hana));
}

TEST_F(ConversationViewTest, JumpsToAMessage) {
    say(hana, 200);
    const auto first = nora.service.chats.history(hana).front()->id;
    select(hana);
    store->active->get<ChatJumps>().pendingMainJump = first;
    EVENTUALLY(isInView("Message 1"));
    EXPECT_FALSE(named("The original message is unavailable."));
    EVENTUALLY(named("Cancel search") == nullptr);
}

TEST_F(ConversationViewTest, OffersToTryAgain) {
    nora.service.server.fault("GET", sentRoute, {.kind = Fault::refused});
    select(hana);
    EVENTUALLY(named("Broken for a test."));
    say(hana, 1);
    nora.service.server.removeFault("GET", sentRoute);
    click(named("Retry"));
    EVENTUALLY(isInView("Message 1") && !named("Broken for a test."));
}

TEST_F(ConversationViewTest, ExplainsWhyTheUserCannotWrite) {
    open(team);
    EXPECT_TRUE(named("Message Team"));
    type("Half a thought");
    store->active->reset(Conversation::Reset::lost);
    EXPECT_TRUE(named("This chat is no longer available."));
    EXPECT_FALSE(named("Message Team"));
    // The text can still be copied.
    EVENTUALLY(named("Draft") && named("Draft")->property("text") == "Half a thought");
    store->active->historySync.error = "Refused";
    EXPECT_FALSE(named("Retry"));
}

TEST_F(ConversationViewTest, JumpsToTheNewestMessage) {
    say(hana, 60);
    markRead(hana);
    open(hana);
    EVENTUALLY(isInView("Message 60"));
    EXPECT_FALSE(named("Jump to latest"));
    scrollUp();
    click(named("Jump to latest"));
    EVENTUALLY(isInView("Message 60") && !named("Jump to latest"));
}

TEST_F(ConversationViewTest, ShowsAQuestionFromAnotherPartOfTheProgram) {
    const auto& agent = nora.service.agent("Atlas", "nora");
    const auto atlas = nora.service.direct("nora", "atlas");
    for (int number = 1; number <= 60; ++number)
        nora.service.say(atlas, "nora", QStringLiteral("Message %1").arg(number));
    start();
    auto& chat = open(atlas);
    EVENTUALLY(isInView("Message 60"));
    scrollUp();
    const auto ask = [&, row = chat.chat.value()](const QString& question) {
        nora.session().get<AskReplies>().ask({.draft = {.text = question}, .askingVyn = agent.assistant},
                                             row);
        EVENTUALLY(isInView(question));
    };
    ask("What is new?");

    // This also works if the chat would otherwise open at the first unread message.
    open(hana);
    for (int number = 1; number <= 60; ++number)
        nora.service.say(atlas, "atlas", QStringLiteral("Answer %1").arg(number));
    EVENTUALLY(store->inbox.row(atlas)->unreadCount == 60);
    ask("And now?");
}

TEST_F(ConversationViewTest, ScrollsBackToTheFirstMessage) {
    say(hana, 150);
    work(hana, 250);
    nora.service.say(hana, "hana", "Done");
    markRead(hana);
    open(hana);
    EVENTUALLY(named("Done") && named("Message 150"));
    named("Messages")->forceActiveFocus();
    EVENTUALLY((press(Qt::Key_PageUp), isInView("Message 1")));
}

TEST_F(ConversationViewTest, StopsTheTypingSignalWhenTheChatIsLeft) {
    QStringList frames;
    nora.service.server.webSocket("/ws", [&](service::Channel& channel) {
        channel.onText = [&](const QByteArray& text) {
            const auto frame = QJsonDocument::fromJson(text).object();
            if (frame["type"] == QJsonValue("auth"))
                channel.send(QJsonObject{{"type", "connected"}});
            else
                frames += frame["type"].toString();
        };
    });
    start();
    open(hana);
    EVENTUALLY(frames.contains("subscribe"));
    type("Hello");
    EVENTUALLY(frames.contains("typing.started"));
    open(team);
    EVENTUALLY(frames.contains("typing.stopped"));
}

TEST_F(ConversationViewTest, ScrollsFromAnOldMessageToTheNewest) {
    const auto first = nora.service.say(hana, "hana", "First");
    say(hana, 150);
    work(hana, 250);
    say(hana, 60);
    nora.service.say(hana, "hana", "Last");
    markRead(hana);
    select(hana);
    store->active->get<ChatJumps>().pendingMainJump = first;
    EVENTUALLY(isInView("First"));
    named("Messages")->forceActiveFocus();
    EVENTUALLY((press(Qt::Key_PageDown), isInView("Last")));
}

/// A group with very many members, photos and reactions.
class FestivalTest : public ViewTest {
protected:
    FestivalTest() {
        const auto group = std::ranges::find_if(elis.service.world.chats, [](const auto& entry) {
            return entry.second.title == u"Harbour festival";
        });
        room = loadedChat(elis.session(), group->first);
        show(chatView(600), {{"store", QVariant::fromValue(&elis.session().get<ChatStore>())},
                             {"room", QVariant::fromValue(room.get())}});
    }
    ~FestivalTest() override { show("Item {}"); }

    SignedInUser elis{"elis", [](Service& service) { service::populate(service); }};
    std::shared_ptr<Conversation> room;
};

TEST_F(FestivalTest, ShowsManyPicturesReactionsAndNames) {
    EVENTUALLY(named("Maya, are you bringing the tent?"));
    type("@");
    EVENTUALLY(named("@nora"));
    press(Qt::Key_Backspace);

    named("Messages")->setProperty("reducedMotion", true);
    named("Messages")->forceActiveFocus();
    EVENTUALLY((press(Qt::Key_PageUp), named("Expand 60")));
    click(named("Expand 60"));
    // Only the photos near the visible part are created.
    EVENTUALLY((press(Qt::Key_PageDown), named("Open image 60 of 60")));
    picture();
    EVENTUALLY((press(Qt::Key_PageUp), named(QRegularExpression("120"))));
}

TEST_F(ConversationViewTest, TheTitleLeavesSpaceForTheButtons) {
    open(hana);
    const auto* const search = named("Search in chat");
    const auto* bar = search->parentItem();
    while (bar->width() < view->width())
        bar = bar->parentItem();
    const auto* const title = bar->findChild<QQuickItem*>("title");
    const auto placeOf = [&](const QQuickItem& item) { return item.mapRectToItem(bar, item.boundingRect()); };
    for (const int width : {700, 250, 170}) {
        view->setWidth(width);
        picture();
        EXPECT_LT(placeOf(*title).right(), placeOf(*search).left()) << width;
        EXPECT_GT(placeOf(*title).left(), 0) << width;
    }
}
