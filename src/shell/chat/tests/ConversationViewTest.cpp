#include "Channel.h"
#include "ChatDraft.h"
#include "ChatScreenTest.h"
#include "Files.h"
#include "MessageTranslations.h"
#include "Outbox.h"
#include "RecordedAnnouncements.h"
#include "RowHeights.h"

#include <QJsonDocument>
#include <QLocale>
#include <QMimeData>
#include <QTemporaryDir>

using service::Fault;

namespace {

class ConversationViewTest : public ChatScreenTest {
protected:
    QStringList arrived(const QString& chat) {
        QStringList texts;
        for (const auto* message : nora.service.chats.history(chat))
            texts += message->content["parts"][0]["text"].toString();
        return texts;
    }
    void drop(const QString& file) {
        QMimeData data;
        data.setUrls({QUrl::fromLocalFile(file)});
        QDragEnterEvent enter({300, 200}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &enter);
        QDropEvent drop({300, 200}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &drop);
    }
    void type(const QString& chat, const QString& name, bool active) {
        const auto id = nora.service.id(name);
        nora.service.hub.notifyChat(nora.service.chats.chat(chat, id),
                                    active ? "typing.started" : "typing.stopped", {{"user_id", id}}, id,
                                    true);
    }
    using ViewTest::type;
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
    auto& conversation = open(team);
    const auto hear = [&] {
        say(team, 1);
        await(conversation.historySync.load({}));
    };
    hear();
    // Each version of the history shares these.
    const auto& heights = conversation.get<RowHeights>().heights;
    const auto states = heights.use_count();
    for (int message = 0; message < 10; ++message)
        hear();
    EXPECT_EQ(conversation.history.rows().size(), 11);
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
    auto& conversation = open(hana);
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
    EVENTUALLY(conversation.history.rows().size() == 2);
    nora.service.chats.post(
        *nora.service.world.chats.find(hana),
        {.author = nora.service.id("hana"),
         .content = {{"content_type", "tickle"}, {"target_display_name", "Nora"}, {"target_is_vyn", false}},
         .mentions = {nora.service.id("nora")}});
    hears("Hana tickled you");

    nora.service.server.fault("POST", "/api/v1/messages/{message}/translate",
                              {.kind = Fault::refused, .status = 200, .body = R"({"text":"Before now"})"});
    conversation.get<MessageTranslations>().translate(*conversation.history.rows().front());
    hears("Before now");
    EXPECT_TRUE(named("Hana: Before, Translation: Before now"));

    nora.service.server.fault("POST", sentRoute, {.kind = Fault::refused, .status = 400, .times = 1});
    type("Hi");
    press(Qt::Key_Return, Qt::ControlModifier);
    EVENTUALLY(conversation.outbox.failedSend());
    hears(*conversation.outbox.failedSend()->error);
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
