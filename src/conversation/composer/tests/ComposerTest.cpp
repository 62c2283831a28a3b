#include "ChatDraft.h"
#include "ChatHistory.h"
#include "ComputerSettings.h"
#include "Conversation.h"
#include "ConversationRequests.h"
#include "Files.h"
#include "HistorySync.h"
#include "Membership.h"
#include "Outbox.h"
#include "SignedInUser.h"
#include "TestInputMethod.h"
#include "ViewTest.h"
#include "VynReplyRetries.h"

#include <QAccessible>
#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>
#include <algorithm>

namespace {

/// Nora writes to her team.
class ComposerTest : public ViewTest {
protected:
    ComposerTest() {
        await(team->membership.loadDetails(false));
        show("MessageComposer { width: 600; height: 400 }",
             {{"conversation", QVariant::fromValue(team.get())}});
    }
    ~ComposerTest() override {
        settings().showSendButton = true;
        show("Item {}");
    }

    ComputerSettings& settings() {
        return *engine.singletonInstance<ComputerSettings*>(qmlTypeId("Vyn", 1, 0, "ComputerSettings"));
    }
    QString written() const { return focused()->property("text").toString(); }
    QStringList files() const {
        QStringList names;
        for (const auto& file : team->draft.saved().files)
            names += file.url.fileName().section('-', 0, 0);
        return names;
    }

    SignedInUser nora;
    const std::shared_ptr<Conversation> team = makeSharedDeletedLater<Conversation>(
        Chat{.conversationId = nora.service.group("Team", {"nora", "Allan Poe", "All Might", "omar"}),
             .type = "group",
             .title = "Team"},
        nora.session());
};

} // namespace

TEST_F(ComposerTest, ReturnSendsIfThereIsNoButton) {
    EXPECT_EQ(focusName(), "Message Team");
    QSignalSpy sent(window.contentItem()->childItems().front(), SIGNAL(submitted()));
    EXPECT_FALSE(named("Send"));
    type("Hi");
    const auto height = window.contentItem()->childItems().front()->implicitHeight();
    press(Qt::Key_Return);
    press(Qt::Key_Return, Qt::ShiftModifier);
    picture();
    EXPECT_GE(window.contentItem()->childItems().front()->implicitHeight(), height + 30);
    EXPECT_EQ(team->draft.saved().text, "Hi\n\n");
    press(Qt::Key_Return, Qt::AltModifier);
    EXPECT_EQ(team->draft.saved().text, "Hi\n\n\n");
    EXPECT_EQ(sent.size(), 0);
    press(Qt::Key_Return, Qt::ControlModifier);
    EXPECT_EQ(sent.size(), 1);
    clickOnce(named("Send"));
    EXPECT_EQ(sent.size(), 2);

    settings().showSendButton = false;
    EXPECT_FALSE(named("Send"));
    press(Qt::Key_Return, Qt::ShiftModifier);
    EXPECT_EQ(sent.size(), 2);
    press(Qt::Key_Return);
    EXPECT_EQ(sent.size(), 3);
    EXPECT_EQ(team->draft.saved().text, "Hi\n\n\n\n");
}

TEST_F(ComposerTest, ClicksDoNotReachTheMessagesBehindIt) {
    show(R"(Item {
                id: chat; width: 600; height: 400
                property Conversation conversation
                property bool hit: false
                MouseArea { width: 600; height: 400; onClicked: chat.hit = true }
                MessageComposer { id: composer; width: 600; height: implicitHeight; conversation: chat.conversation }
                property alias composer: composer
            })",
         {{"conversation", QVariant::fromValue(team.get())}});
    auto* const chat = window.contentItem()->childItems().front();
    const auto height = int(chat->property("composer").value<QQuickItem*>()->height());
    QTest::mouseClick(&window, Qt::LeftButton, {}, {300, height - 2});
    EXPECT_FALSE(chat->property("hit").toBool());
    EXPECT_EQ(focusName(), "Message Team");
}

TEST_F(ComposerTest, TheTextFieldGetsTheFocusBack) {
    auto* const composer = window.contentItem()->childItems().front();
    named("Emoji")->forceActiveFocus();
    QQuickItem elsewhere(window.contentItem());
    elsewhere.forceActiveFocus();
    composer->forceActiveFocus();
    EXPECT_EQ(focusName(), "Message Team");
}

TEST_F(ComposerTest, ALateRecordingDoesNotTakeTheFocus) {
    QQuickItem elsewhere(window.contentItem());
    elsewhere.forceActiveFocus();
    team->draft.setSaved(
        {.files = {Attachment{.url = QUrl::fromLocalFile("/first.m4a"), .recordedSeconds = 3}}});
    EVENTUALLY(named("Discard recording"));
    EXPECT_EQ(focused(), &elsewhere);
}

TEST_F(ComposerTest, ShowsTheRecordingOfTheDraft) {
    for (const QString file : {"/first.m4a", "/second.m4a"}) {
        team->draft.setSaved({.files = {Attachment{.url = QUrl::fromLocalFile(file), .recordedSeconds = 3}}});
        EVENTUALLY(named("Discard recording"));
        EXPECT_EQ(named("Discard recording")->parentItem()->property("file"), file);
    }
    named("Discard recording")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Message Team");
}

TEST_F(ComposerTest, InsertsDroppedTextAtTheMouse) {
    type("Hello team");
    auto* const field = focused();
    const auto drop = [&](const QMimeData& data) {
        const auto place = field->mapToScene({field->width() - 2, field->height() / 2}).toPoint();
        QDragEnterEvent enter(place, Qt::CopyAction | Qt::MoveAction, &data, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &enter);
        QDropEvent event(place, Qt::CopyAction | Qt::MoveAction, &data, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &event);
        return event.isAccepted() ? event.dropAction() : Qt::IgnoreAction;
    };
    QMimeData text;
    text.setText(", and hello Omar");
    EXPECT_EQ(drop(text), Qt::CopyAction);
    EXPECT_EQ(written(), "Hello team, and hello Omar");
    // Files are handled by the chat, not by the text field.
    QMimeData file;
    file.setUrls({QUrl::fromLocalFile("/home/nora/a.txt")});
    file.setText("/home/nora/a.txt");
    drop(file);
    EXPECT_EQ(written(), "Hello team, and hello Omar");
    QMimeData loading;
    loading.setData("text/uri-list", {});
    EXPECT_EQ(drop(loading), Qt::IgnoreAction);
}

TEST_F(ComposerTest, DoesNotSendWhileAnInputMethodIsComposing) {
    QSignalSpy sent(window.contentItem()->childItems().front(), SIGNAL(submitted()));
    type("a");
    QInputMethodEvent composing("に", {});
    QCoreApplication::sendEvent(focused(), &composing);
    press(Qt::Key_Return, Qt::ControlModifier);
    EXPECT_EQ(sent.size(), 0);
    EXPECT_EQ(team->draft.saved().text, "a");
    QInputMethodEvent done;
    done.setCommitString("日");
    QCoreApplication::sendEvent(focused(), &done);
    EXPECT_EQ(team->draft.saved().text, "a日");
    press(Qt::Key_Return, Qt::ControlModifier);
    EXPECT_EQ(sent.size(), 1);
}

TEST_F(ComposerTest, FollowsADraftThatChangesElsewhere) {
    type("one");
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(team->draft.saved().text, "");
    type("two");
    team->draft.setEditor({});
    EXPECT_EQ(written(), "");
    press(Qt::Key_Z, Qt::ControlModifier); // undo doesn't restore a sent text
    EXPECT_EQ(team->draft.saved().text, "");
    team->draft.setEditor(ChatMentionDraft::restoring("back ", {}));
    type("again");
    EXPECT_EQ(team->draft.saved().text, "back again");
}

TEST_F(ComposerTest, OffersMembersForMentions) {
    const std::tuple<QString, std::vector<int>, QString, QString> cases[] = {
        {"@", {Qt::Key_Return}, "@all ", ""},
        {"@every", {Qt::Key_Return}, "@all ", ""},
        {"@oma", {Qt::Key_Return}, "@Omar ", "omar"},
        {"@mig", {Qt::Key_Tab}, "＠All Might ", "All Might"},
        {"@l", {Qt::Key_Down, Qt::Key_Enter}, "@Allan Poe ", "Allan Poe"},
        {"@l", {Qt::Key_Up, Qt::Key_Up, Qt::Key_Return}, "@Allan Poe ", "Allan Poe"},
        {"@omm", {Qt::Key_Left, Qt::Key_Delete, Qt::Key_Return}, "@Omar ", "omar"},
        {"@nora", {Qt::Key_Return}, "@nora\n", ""},
        {"@oma", {Qt::Key_Escape, Qt::Key_Return}, "@oma\n", ""},
    };
    for (const auto& [typed, keys, text, person] : cases) {
        team->draft.setEditor({});
        type(typed);
        for (const int key : keys)
            press(key);
        EXPECT_EQ(team->draft.saved().text, text) << qPrintable(typed);
        EXPECT_EQ(team->draft.editor().mentions(),
                  person.isEmpty() ? QStringList() : QStringList(nora.service.id(person)));
    }
    EXPECT_FALSE(ChatMentionDraft::containsAllMention("＠All Might "));

    team->draft.setEditor({});
    type("hi @poe");
    picture();
    click(named("Allan Poe, @allan.poe"));
    EXPECT_EQ(written(), "hi @Allan Poe ");
    EXPECT_EQ(focusName(), "Message Team");
}

TEST_F(ComposerTest, AMentionIsASeparateUndoStep) {
    type("Dear ");
    type("@oma");
    EVENTUALLY(named("Omar"));
    press(Qt::Key_Return);
    type("hello");
    EXPECT_EQ(team->draft.editor().mentions().size(), 1);
    press(Qt::Key_A, Qt::ControlModifier);
    press(Qt::Key_X, Qt::ControlModifier);
    EXPECT_EQ(written(), "");
    press(Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(written(), "Dear @Omar hello");
    EXPECT_EQ(team->draft.editor().mentions().size(), 1);
    // Undo reverts the paste, the cut, the text after the mention and the mention in separate steps.
    for (const QString text : {"", "Dear @Omar hello", "Dear @Omar ", "Dear @oma"}) {
        press(Qt::Key_Z, Qt::ControlModifier);
        EXPECT_EQ(written(), text);
    }
}

TEST_F(ComposerTest, SuggestsMembersWhileAnInputMethodIsComposing) {
    TestInputMethod letters;
    type("@");
    letters.compose("oma");
    picture();
    EXPECT_FALSE(named("Allan Poe, @allan.poe"));
    click(named("Omar, @omar"));
    EXPECT_EQ(written(), "@Omar ");
}

TEST_F(ComposerTest, TheListStaysClosedAfterAMentionBeforeAComma) {
    for (const QString typed : {"@oma", "@al"}) {
        team->draft.setEditor({});
        type(", ok");
        press(Qt::Key_Home);
        type(typed);
        press(Qt::Key_Return);
        press(Qt::Key_Return);
        EXPECT_EQ(team->draft.saved().text, typed == u"@al" ? "@all\n, ok" : "@Omar\n, ok");
    }
}

TEST_F(ComposerTest, StoresCopiesOfTheFiles) {
    const QTemporaryDir folder;
    const auto path = folder.filePath("notes.txt");
    Files::write(path, "notes");
    auto* const clipboard = QGuiApplication::clipboard();
    auto* const copied = new QMimeData;
    copied->setUrls({QUrl::fromLocalFile(path), QUrl::fromLocalFile(path), QUrl("https://example.com")});
    clipboard->setMimeData(copied);
    press(Qt::Key_V, Qt::ControlModifier);
    EVENTUALLY(!team->draft.imports.running);
    EXPECT_EQ(files(), QStringList{"notes.txt"});

    QImage image(4, 4, QImage::Format_RGB32);
    image.fill(Qt::red);
    clipboard->setImage(image);
    click(focused(), Qt::RightButton);
    EVENTUALLY(named("Paste"));
    picture();
    click(named("Paste"));
    EVENTUALLY(!team->draft.imports.running);
    EXPECT_EQ(files(), (QStringList{"notes.txt", "Screenshot"}));

    EVENTUALLY(!named("Paste") && focusName() == "Message Team");
    clipboard->setText("text");
    press(Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(written(), "text");

    Files::remove(path);
    const auto kept = team->draft.saved().files.front().url.toLocalFile();
    EXPECT_EQ(Files::read(kept), "notes");
    picture();
    click(named("Remove notes.txt"));
    EXPECT_EQ(files(), QStringList{"Screenshot"});
    EXPECT_FALSE(QFile::exists(kept));

    clipboard->setImage(image);
    team->draft.imports.paste();
    EXPECT_FALSE(team->draft.enqueue()); // not while the picture is still being added
}

TEST_F(ComposerTest, ShowsWhyAFileCannotBeAdded) {
    team->draft.imports.add(QList<QUrl>{QUrl("file:///nowhere/a.txt")});
    EVENTUALLY(!team->draft.imports.running);
    EXPECT_NE(team->draft.error.value(), "");
    EXPECT_TRUE(named(team->draft.error));
    picture();
    click(named("Dismiss"));
    EXPECT_EQ(team->draft.error.value(), "");
}

TEST_F(ComposerTest, AnswersAMessage) {
    const auto id = nora.service.say(team->id(), "omar", "Lunch?");
    await(team->historySync.load({}));
    team->draft.chooseQuote(team->history.loaded().message(id));
    EXPECT_TRUE(named("Lunch?"));
    type("Yes");
    EXPECT_EQ(team->draft.saved().parentId, id);
    picture();
    click(named("Remove quote"));
    EXPECT_FALSE(named("Lunch?"));
    EXPECT_EQ(team->draft.saved().parentId, std::nullopt);
    EXPECT_EQ(written(), "Yes");
}

TEST_F(ComposerTest, ReportsMessagesThatAnAgentHasNotReceived) {
    const auto atlas = nora.service.agent("Atlas", "nora").id;
    nora.service.agents.answer = [](const auto&, const auto&) { return QString(); };
    nora.service.agents.unreachable.insert(atlas);
    const auto& conversation = *nora.service.world.chats.find(nora.service.direct("nora", "atlas"));
    const auto row =
        fromJson<Chat>(nora.service.chats.row(conversation, nora.service.id("nora")), Keys::snakeCase);
    const auto chat = makeSharedDeletedLater<Conversation>(row, nora.session());
    for (const QString text : {"Are you there?", "Hello?"}) {
        const Outgoing send{.draft = {.text = text}};
        await(chat->session.get<VynReplyRetries>().send(send.request(chat->chat), send, chat));
    }
    show("MessageComposer { width: 600; height: 400 }", {{"conversation", QVariant::fromValue(chat.get())}});
    EXPECT_TRUE(named("Saved. Vyn couldn’t receive this message."));
    picture();
    click(named("Retry"));
    EXPECT_FALSE(named("Retry"));
    EVENTUALLY(named("Vyn is still unavailable.") && named("Retry"));
    click(named("Dismiss"));
    EXPECT_TRUE(named("Hello?"));
    EXPECT_FALSE(named("Are you there?"));
    click(named("Dismiss"));
    EXPECT_FALSE(named("Hello?"));
    EXPECT_EQ(focusName(), "Message Atlas");
    show("Item {}");
}

TEST_F(ComposerTest, InsertsEmojiAtTheCaret) {
    type("ab");
    press(Qt::Key_Left);
    click(named("Emoji"));
    EVENTUALLY(focusName() == "Search emoji");
    type("rocket");
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Message Team");
    EXPECT_EQ(written(), "a🚀b");
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(team->draft.saved().text, "ab");

    click(named("Emoji"));
    EVENTUALLY(focusName() == "Search emoji");
    type("[party] ");
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Message Team");
    EXPECT_EQ(team->draft.saved().text, "a[party]b");

    press(Qt::Key_A, Qt::ControlModifier);
    // Don't press Tab, which would clear the field's selection.
    clickOnce(named("Emoji"));
    EVENTUALLY(focusName() == "Search emoji");
    type("rocket");
    press(Qt::Key_Return);
    EVENTUALLY(written() == "🚀");
}

TEST_F(ComposerTest, ShowsCustomEmojiForTheirCodes) {
    type("a [party]");
    EXPECT_EQ(written().size(), 3);
    EXPECT_EQ(team->draft.saved().text, "a [party]");
    const auto* const spoken = QAccessible::queryAccessibleInterface(focused());
    EXPECT_EQ(spoken->text(QAccessible::Description), "a 🎉");
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(written(), "a [party]");
    type(" @oma");
    press(Qt::Key_Return);
    EXPECT_EQ(written().size(), 10);
    EXPECT_EQ(team->draft.saved().text, "a [party] @Omar ");
    EXPECT_EQ(team->draft.editor().mentions(), QStringList(nora.service.id("omar")));
    press(Qt::Key_Home);
    press(Qt::Key_Right);
    press(Qt::Key_Right);
    press(Qt::Key_Delete);
    EXPECT_EQ(team->draft.saved().text, "a  @Omar ");
}

TEST_F(ComposerTest, ShowsCodesThatWillNotBecomeEmojiInTheMessage) {
    type("[party](finally");
    EXPECT_EQ(written().size(), 9);
    type(")");
    EXPECT_EQ(written(), "[party](finally)");
    press(Qt::Key_Backspace);
    EXPECT_EQ(written().size(), 9);
    press(Qt::Key_Home);
    type("`");
    EXPECT_EQ(written(), "`[party](finally");
    type("a");
    EXPECT_EQ(written(), "`a[party](finally") << "The caret has to stay before the code.";
    EXPECT_EQ(team->draft.saved().text, written());
}
