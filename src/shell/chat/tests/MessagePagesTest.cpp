#include "ChatDraft.h"
#include "ChatEvents.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageTranslations.h"
#include "Pictures.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QFile>
#include <QGuiApplication>
#include <QMimeData>
#include <QtTest>
#include <algorithm>

using service::Fault;

namespace {

/// Shows Nora's chats like the main window.
class MessagePagesTest : public ViewTest {
protected:
    MessagePagesTest() {
        store.attachWindow();
        // Wait for the channel: without a main window, nothing loads the messages that arrive before it is
        // open.
        EVENTUALLY(store.inbox.loaded && store.events.isOpen());
        show(chatScreen(800), {{"store", QVariant::fromValue(&store)}});
    }
    ~MessagePagesTest() override { show("Item {}"); }

    Conversation& open(const QString& chat) {
        store.select(*store.inbox.row(chat));
        EVENTUALLY(!store.active->historySync.initial() && store.active->membership.details.value());
        return *store.active.value();
    }
    QQuickItem* rowOf(const QString& text) {
        const QRegularExpression name("^[^:]+: " + QRegularExpression::escape(text) + "$");
        EVENTUALLY(named(name));
        // Lets the list finish its layout.
        picture();
        return named(name);
    }
    void openMenu(const QString& text) {
        openMenuAt([&] { return rowOf(text)->property("column").value<QQuickItem*>(); }, "Copy");
    }
    /// Repeated, because rows may still be moving, or a closing page may still cover them.
    void openMenuAt(const std::function<QQuickItem*()>& item, const QString& entry) {
        EVENTUALLY([&] {
            if (auto* const shown = item())
                click(shown, Qt::RightButton);
            return named(entry);
        }());
        // Lets the menu finish its layout.
        picture();
    }
    void choose(const QString& entry) {
        ASSERT_TRUE(named(entry)) << entry.toStdString();
        click(named(entry));
        EVENTUALLY(!named("Copy"));
    }
    const service::Message& record(const QString& id) { return *nora.service.world.messages.find(id); }

    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString team = nora.service.group("Team", {"nora", "hana", "omar"});
    const QString lunch = nora.service.say(hana, "hana", "Lunch?");
    const QString plan = nora.service.say(team, "hana", "The plan");
    const QString mine = nora.service.say(team, "nora", "My part");
    ChatStore& store = nora.session().get<ChatStore>();
};

} // namespace

TEST_F(MessagePagesTest, TheEntriesDependOnTheMessage) {
    open(hana);
    openMenu("Lunch?");
    for (const auto* entry : {"Quote", "View Replies", "Copy", "Translate", "View profile", "Delete for me"})
        EXPECT_TRUE(named(entry)) << entry;
    for (const auto* entry : {"Pin", "Message info", "Feedback…", "Recall", "Reaction Details…"})
        EXPECT_FALSE(named(entry)) << entry;
    choose("Copy");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "Lunch?");
    openMenu("Lunch?");
    choose("Quote");
    EXPECT_EQ((*store.active->draft.quote())->messageId, lunch);

    open(team);
    openMenu("My part");
    for (const auto* entry : {"Pin", "Message info", "Recall"})
        EXPECT_TRUE(named(entry)) << entry;
    EXPECT_FALSE(named("Delete for me"));
    choose("Pin");
    EVENTUALLY(record(mine).pinned);
}

TEST_F(MessagePagesTest, CopiesTheSelectedText) {
    open(hana);
    EVENTUALLY([&] {
        const auto* const content = rowOf("Lunch?")->property("column").value<QQuickItem*>();
        const auto place = content->mapToScene({25, content->height() / 2}).toPoint();
        QTest::mouseMove(&window, place);
        QTest::mouseDClick(&window, Qt::LeftButton, {}, place);
        return focused() && focused()->property("selectedText") == "Lunch";
    }());
    openMenu("Lunch?");
    choose("Copy");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "Lunch");
}

TEST_F(MessagePagesTest, TheMenuDoesNotCoverItsMessage) {
    for (int number = 1; number <= 20; ++number)
        nora.service.say(team, number % 2 ? "hana" : "nora", QStringLiteral("Message %1").arg(number));
    open(team);
    const auto placeOf = [](const QQuickItem* item) { return item->mapRectToScene(item->boundingRect()); };
    for (const auto* text : {"Message 20", "Message 17", "Message 12", "Message 11"}) {
        openMenu(text);
        auto* menu = named("Copy");
        while (menu && !menu->inherits("QQuickPopupItem"))
            menu = menu->parentItem();
        ASSERT_TRUE(menu);
        auto* const row = rowOf(text);
        EXPECT_TRUE(row->property("marked").toBool()) << text;
        for (const auto* part : row->property("column").value<QQuickItem*>()->childItems())
            EXPECT_FALSE(part->isVisible() && placeOf(part).intersects(placeOf(menu))) << text;
        press(Qt::Key_Escape);
        EVENTUALLY(!named("Copy") && !row->property("marked").toBool()) << text;
    }
}

TEST_F(MessagePagesTest, TheMenuBelongsToTheFrontPhoto) {
    std::vector<QByteArray> photos;
    QJsonArray parts;
    for (int number = 1; number <= 3; ++number) {
        photos.push_back(service::asJpeg(service::drawLandscape(number, {400, 300})));
        const auto& media = nora.service.world.storeMedia(
            {.id = service::newId(), .name = "Photo.jpg", .type = "image/jpeg"}, photos.back());
        parts.push_back(
            QJsonObject{{"type", "image"}, {"media_id", media.id}, {"width", 400}, {"height", 300}});
    }
    nora.service.chats.post(
        *nora.service.world.chats.find(team),
        {.author = nora.service.id("hana"), .content = {{"content_type", "text"}, {"parts", parts}}});
    open(team);
    openMenuAt([&] { return named("Open image 1 of 3"); }, "Copy File");
    choose("Copy File");
    const auto copied = [] {
        const auto* const data = QGuiApplication::clipboard()->mimeData();
        return data ? data->urls() : QList<QUrl>();
    };
    EVENTUALLY(!copied().isEmpty());
    QFile file(copied().front().toLocalFile());
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_EQ(file.readAll(), photos.front());
}

TEST_F(MessagePagesTest, AddsAndRemovesReactions) {
    open(hana);
    for (const bool byBadge : {false, true}) {
        openMenu("Lunch?");
        click(named("React with 👍"));
        EVENTUALLY(record(lunch).reactions.contains("👍"));
        EVENTUALLY(named("Show reactions"));
        if (byBadge) {
            click(named("Show reactions"));
        } else {
            openMenu("Lunch?");
            choose("Reaction Details…");
        }
        EVENTUALLY(named("Remove your 👍"));
        save("reactions");
        click(named("Remove your 👍"));
        EVENTUALLY(!named("Show reactions"));
    }

    openMenu("Lunch?");
    click(named("More emoji…"));
    EVENTUALLY(named("Search emoji"));
    type("rocket");
    press(Qt::Key_Return);
    EVENTUALLY(record(lunch).reactions.contains("🚀"));
}

TEST_F(MessagePagesTest, TheReactionListStaysWithItsMessage) {
    auto& reactions = nora.service.world.messages.edit(lunch).reactions;
    for (const char* emoji : {"👍", "😂", "😮", "😢", "🙏", "🎉", "👀", "🔥", "😎"})
        reactions[emoji] = {nora.service.id("hana")};
    const auto& chat = open(hana);
    EVENTUALLY(named("Show reactions"));
    click(named("Show reactions"));
    EVENTUALLY(named("React with 🔥"));
    named("React with 🔥")->forceActiveFocus(Qt::TabFocusReason);
    nora.service.chats.react(record(lunch), nora.service.id("hana"), "🚀", true);
    EVENTUALLY((*chat.history.original(lunch))->hasReaction("🚀", nora.service.id("hana")));
    picture();
    EXPECT_EQ(focusName(), "React with 🔥");

    // When the message is far away, its row is reused for another one.
    for (int number = 0; number < 80; ++number)
        nora.service.say(hana, "hana", QString::number(number));
    EVENTUALLY(!named("React with 🔥"));
}

TEST_F(MessagePagesTest, EveryMessageCanBeFocused) {
    const auto& media = nora.service.world.storeMedia(
        {.id = service::newId(), .name = "Notes.txt", .type = "text/plain"}, "Bread");
    const QJsonObject file{
        {"type", "file"}, {"media_id", media.id}, {"filename", media.name}, {"file_size", media.size}};
    nora.service.chats.post(*nora.service.world.chats.find(team),
                            {.author = nora.service.id("hana"),
                             .content = {{"content_type", "file"}, {"parts", QJsonArray{file}}}});
    open(team);
    rowOf("The plan")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Down);
    EXPECT_EQ(focused(), rowOf("My part"));
    press(Qt::Key_Up);
    EXPECT_EQ(focused(), rowOf("The plan"));
    press(Qt::Key_Menu);
    EVENTUALLY(focused() != rowOf("The plan"));
    type("cop");
    press(Qt::Key_Return);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "The plan");
    EVENTUALLY(focused() == rowOf("The plan"));
    press(Qt::Key_Return);
    EVENTUALLY(focused() != rowOf("The plan"));
    press(Qt::Key_Down);
    press(Qt::Key_Right);
    press(Qt::Key_Down);
    press(Qt::Key_Right);
    press(Qt::Key_Space);
    EVENTUALLY(record(plan).reactions.contains("👀"));

    rowOf("My part")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Down);
    press(Qt::Key_Menu);
    EVENTUALLY(named("Copy File"));
}

TEST_F(MessagePagesTest, PageKeysMoveTheFocusToAMessageThatIsLongerThanTheView) {
    nora.service.say(team, "hana", "Answer" + QStringLiteral("\nLine").repeated(200));
    open(team);
    auto* const list = named("Messages");
    list->setProperty("reducedMotion", true);
    const auto position = [&] { return list->property("scrollPosition").toReal(); };
    const auto isAtEnd = [&] { return position() + list->property("visibleShare").toReal() > 0.99; };
    const QRegularExpression answer("^[^:]+: Answer");
    EVENTUALLY(named(answer) && isAtEnd());
    named(answer)->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Home);
    EVENTUALLY(focusName().endsWith("The plan"));
    press(Qt::Key_End);
    EVENTUALLY(focusName().contains("Answer"));
    picture();
    EXPECT_TRUE(isAtEnd()) << "the list has scrolled back to the beginning of the message";
    press(Qt::Key_PageUp);
    EVENTUALLY(!isAtEnd() && !list->property("scrolling").toBool());
    EXPECT_TRUE(focusName().contains("Answer"));
    EXPECT_GT(position(), 0.5);
}

TEST_F(MessagePagesTest, EventsCanBeFocused) {
    nora.service.chats.post(
        *nora.service.world.chats.find(hana),
        {.author = nora.service.id("nora"),
         .content = {{"content_type", "tickle"}, {"target_display_name", "Hana"}, {"target_is_vyn", false}},
         .mentions = {nora.service.id("hana")}});
    open(hana);
    rowOf("Lunch?")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Down);
    EXPECT_EQ(focusName(), "You tickled Hana");
    press(Qt::Key_Menu);
    EVENTUALLY(named("Recall"));
    press(Qt::Key_Escape);
    EVENTUALLY(focusName() == "You tickled Hana");
    save("line");
}

TEST_F(MessagePagesTest, SelectsMessagesByKeyboard) {
    open(team);
    rowOf("The plan")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Menu);
    EVENTUALLY(focused() != rowOf("The plan"));
    type("sel");
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Deselect message");
    press(Qt::Key_Down);
    EVENTUALLY(focusName() == "Select message");
    press(Qt::Key_Space);
    EVENTUALLY(named("2 selected"));
}

TEST_F(MessagePagesTest, AJumpMovesTheFocusToItsMessage) {
    open(team);
    rowOf("The plan")->forceActiveFocus(Qt::TabFocusReason);
    auto* screen = rowOf("The plan");
    while (screen && screen->metaObject()->indexOfMethod("jumpTo(QString)") < 0)
        screen = screen->parentItem();
    ASSERT_TRUE(screen);
    QMetaObject::invokeMethod(screen, "jumpTo", Q_ARG(QString, mine));
    EVENTUALLY(focused() == rowOf("My part"));

    // This also works if the focus moves to the messages only after the jump.
    auto* const other = rowOf("My part");
    named("Message Team")->forceActiveFocus(Qt::TabFocusReason);
    screen->setProperty("found", QVariant::fromValue(rowOf("The plan")));
    other->forceActiveFocus(Qt::TabFocusReason);
    EVENTUALLY(focused() == rowOf("The plan"));
}

TEST_F(MessagePagesTest, AsksBeforeDeleting) {
    open(team);
    openMenu("The plan");
    choose("Delete for me");
    EVENTUALLY(named("Delete this message for you?"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Delete this message for you?"));
    openMenu("The plan");
    choose("Delete for me");
    EVENTUALLY(named("Delete"));
    click(named("Delete"));
    EVENTUALLY(!store.active->history.loadedMessage(plan));

    openMenu("My part");
    choose("Recall");
    EVENTUALLY(named("Recall this message for everyone?"));
    click(named("Recall"));
    EVENTUALLY(record(mine).isRecalled());
    EVENTUALLY(named("You recalled a message"));
}

TEST_F(MessagePagesTest, ShowsRepliesBesideTheChat) {
    nora.service.chats.post(
        *nora.service.world.chats.find(hana),
        {.author = nora.service.id("nora"), .content = service::textContent("At noon"), .parent = lunch});
    open(hana);
    press(Qt::Key_I, Qt::ControlModifier);
    EVENTUALLY(named("Chat info"));
    openMenu("Lunch?");
    choose("View Replies");
    EVENTUALLY(named("Hana: Lunch?") && named("Replies"));
    EVENTUALLY(named(QRegularExpression("^Nora: At noon$")));
    click(named("Close"));
    EVENTUALLY(!named("Replies"));
    EXPECT_FALSE(named("Chat info"));
    // A pane that was opened by keyboard has the focus until it closes.
    const auto* const left = focused();
    press(Qt::Key_I, Qt::ControlModifier);
    EVENTUALLY(focusName() == "Chat info");
    EXPECT_FALSE(named("Replies"));
    press(Qt::Key_Escape);
    EVENTUALLY(focused() == left);
}

TEST_F(MessagePagesTest, ClickingAPictureShowsTheProfileOrNudges) {
    open(hana);
    const auto sender = [&] { return named("View profile of Hana"); };
    openMenuAt(sender, "Tickle");
    choose("Tickle");
    EVENTUALLY(named("You tickled Hana") && named("Recall"));
    click(named("Recall"));
    EVENTUALLY(!named("You tickled Hana") && sender());
    click(sender());
    EVENTUALLY(named("Message") && focusName() == "Hana");
}

TEST_F(MessagePagesTest, WithoutANudgeTheProfileOpensAtOnce) {
    open(team);
    rowOf("My part");
    const auto own = named("View profile of Nora")->mapToScene({15, 15}).toPoint();
    QTest::mouseDClick(&window, Qt::LeftButton, {}, own);
    EVENTUALLY(named("@nora"));
}

TEST_F(MessagePagesTest, ASystemMessagesPictureOpensTheAgentsProfile) {
    nora.service.agent("Atlas", "nora");
    const auto atlas = nora.service.direct("nora", "atlas");
    nora.service.chats.post(*nora.service.world.chats.find(atlas),
                            {.author = nora.service.id("atlas"),
                             .content = service::textContent("Your credits are used up."),
                             .role = "system"});
    await(store.inbox.load({}));
    open(atlas);
    rowOf("Your credits are used up.");
    click(named("View profile of Atlas"));
    EVENTUALLY(named("Message"));
}

TEST_F(MessagePagesTest, ShowsEachNudgeBesideItsRecipient) {
    nora.service.say(team, "omar", "Which plan?");
    open(team);
    const QByteArray route = "/api/v1/conversations/{id}/messages";
    nora.service.server.fault("POST", route, {.kind = Fault::held});
    for (const auto* name : {"Hana", "Omar"}) {
        openMenuAt([&] { return named(QString("View profile of %1").arg(name)); }, "Tickle");
        choose("Tickle");
        EVENTUALLY(!named("View Profile"));
    }
    nora.service.server.removeFault("POST", route);
    EVENTUALLY(named("You tickled Hana") && named("You tickled Omar"));
}

TEST_F(MessagePagesTest, ShowsATranslationBelowItsMessage) {
    nora.service.server.fault("POST", "/api/v1/messages/{message}/translate",
                              {.kind = Fault::refused, .status = 200, .body = R"({"text":"Mittagessen?"})"});
    open(hana);
    openMenu("Lunch?");
    choose("Translate");
    EVENTUALLY(named("Mittagessen?"));
    click(named("Hide"));
    EVENTUALLY(!named("Hide"));
}
