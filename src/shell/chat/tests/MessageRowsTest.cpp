#include "ActivityLine.h"
#include "AppAppearance.h"
#include "ChatDecision.h"
#include "ChatHistory.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageBubbleModel.h"
#include "MessageElements.h"
#include "MessageList.h"
#include "MessageReceipts.h"
#include "Outbox.h"
#include "PaintedText.h"
#include "Pictures.h"
#include "SampleWorld.h"
#include "ScrolledText.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QFileInfo>
#include <QGuiApplication>
#include <QTemporaryDir>
#include <QtTest>

namespace {

/// Rows of the sample chats.
class MessageRowsTest : public ViewTest {
protected:
    void open(const QString& title, const QVariantMap& properties = {}) {
        await(store.inbox.load({}));
        const auto& chats = store.inbox.chats.value();
        const auto row = std::ranges::find(chats, title, &Chat::title);
        ASSERT_NE(row, chats.end());
        conversation = store.conversation(*row);
        await(conversation->historySync.load({}));
        await(conversation->membership.loadDetails(false));
        await(conversation->receipts.updateReceipt());
        auto all = properties;
        all.insert("conversation", QVariant::fromValue(conversation.get()));
        all.insert("store", QVariant::fromValue(&store));
        all.insert("group", row->type == u"group");
        showFile(QUrl::fromLocalFile(QFileInfo(SAMPLES).absoluteDir().filePath("Transcript.qml")), all);
        list = qobject_cast<MessageList*>(find("list"));
        update();
    }
    void update() {
        MessageCollection shown;
        shown.messages = conversation->history.rows();
        shown.account = conversation->accountID();
        for (const auto& message : shown.messages)
            shown.ids.push_back(TranscriptID::message(message->messageId));
        shown.pending = conversation->outbox.sends();
        for (const auto& send : shown.pending)
            shown.ids.push_back(TranscriptID::send(send.id()));
        shown.position.jump(TranscriptPosition::Bottom());
        shown.motion = std::make_shared<MessageScroll>();
        list->collection = shown;
        list->ensurePolished();
    }

    SignedInUser elis{"elis", [](Service& service) { service::populate(service); }};
    Service& service = elis.service;
    ChatStore& store = elis.session().get<ChatStore>();
    std::shared_ptr<Conversation> conversation;
    MessageList* list = nullptr;
};

QQuickItem* first(QQuickItem& item, const std::function<bool(QQuickItem*)>& isWanted) {
    if (isWanted(&item))
        return &item;
    for (auto* const child : item.childItems())
        if (auto* const found = first(*child, isWanted))
            return found;
    return nullptr;
}

/// A chat with every kind of message, including unusual ones.
class EveryKindTest : public MessageRowsTest {
protected:
    EveryKindTest() {
        chat = service.group("Everything", {"elis", longName, "maya", "scout", markup});
        say(longName, "Hi");
        say(markup, "<b>Bold?</b> <img src=\"https://example.com/x.png\"> &amp; *really* bold");
        say("maya", "שלום! נתראה מחר ב־10:00 ליד Café Central, בסדר?\n\n- אחת\n- שתיים");
        say("elis", "مرحبا، كيف الحال؟");
        say("maya", "🎉");
        say("maya", "I ❤️ it ☀️, 1️⃣ more, 👩‍❤️‍👩 and ❤");
        say("scout",
            "## The plan\n\nThree steps, **in this order**:\n\n1. Look at [the list](https://example.com)\n"
            "2. Then `run --all`:\n   - on *staging*\n   - on ~~production~~ nothing\n3. Rest\n\n"
            "- [x] Written\n- [ ] Read\n\n> Quoted once,\n> over two lines\n\n---\n\nThat’s all.");
        say("scout", "Made for you:\n\n- [The plan](/home/scout/plan.md)\n- [Costs](/home/scout/costs.ods)\n"
                     "  - [Those of last year](/home/scout/old.ods)\n\n"
                     "1. Build it:\n\n   ```\n   make\n   ```\n\n   That takes a while.\n2. Done");
        const auto code =
            say("scout", "```cpp\nint main() {\n    return thisIsAFunctionWithARatherLongName(\"and an "
                         "argument\") + anotherOneThatIsNotMuchShorter();\n}\n```");
        say("scout",
            "| City | Train | Price | Remarks |\n|-|-|-|-|\n| Hamburg | ICE 702 | 49.00 | Quiet carriage, "
            "window and aisle, and a long note that has to break somewhere |\n| Bremen | IC 2310 | 29.00 |");
        say("elis", "Thanks!", code);
        call("elis", {{"call_type", "voice"}, {"outcome", "answered"}, {"duration_seconds", 3725}});
        call("maya", {{"call_type", "video"}, {"outcome", "missed"}});
        publish("maya", {{"content_type", "activity"}, {"event_type", "group_created"}});
        publish("scout", {{"content_type", "agent_ask"},
                          {"kind", "approval"},
                          {"question", "Order ten more boxes?"},
                          {"options", QJsonArray()},
                          {"status", "answered"},
                          {"answer", QJsonObject{{"option_id", "decline"}}}});
        post("maya", {photo(1, {900, 450})});
        post("elis", {text("Two of mine"), photo(2, {300, 900}), photo(3, {60, 40})});
        post("maya", {file("video", "Holiday by the sea.mp4"), file("voice", "voice.wav"),
                      file("file", "A file with quite a long name that does not fit into one line.numbers")});
        const auto last =
            say("elis", "See https://example.com/a/rather/long/address?that=breaks&in=the&middle=of&it=all");
        auto& reactions = service.world.messages.edit(last).reactions;
        for (const auto* emoji : {"🎉", "👀", "❤️", "👍", "🔥", "😂", "🚀"})
            reactions[emoji] = {service.id("elis"), service.id("maya")};
    }

    QString post(const QString& author, const QJsonArray& parts, const std::optional<QString>& parent = {}) {
        return publish(author, {{"content_type", "text"}, {"parts", parts}}, parent);
    }
    void call(const QString& author, const QJsonObject& data) {
        publish(author, {{"content_type", "activity"}, {"event_type", "people_call_ended"}, {"data", data}});
    }
    QString publish(const QString& author, const QJsonObject& content,
                    const std::optional<QString>& parent = {}) {
        const auto& account = service.person(author);
        return service.chats
            .post(*service.world.chats.find(chat), {.author = account.id,
                                                    .content = content,
                                                    .role = account.isAgent() ? "assistant" : "user",
                                                    .parent = parent})
            .id;
    }
    QString say(const QString& author, const QString& words, const std::optional<QString>& parent = {}) {
        return post(author, {text(words)}, parent);
    }
    static QJsonObject text(const QString& words) { return {{"type", "text"}, {"text", words}}; }
    QJsonObject file(const QString& type, const QString& name, const QByteArray& bytes = "...") {
        const auto& media =
            service.world.storeMedia({.id = service::newId(), .name = name, .type = type}, bytes);
        return {{"type", type}, {"media_id", media.id}, {"filename", name}, {"file_size", media.size}};
    }
    QJsonObject photo(int number, const QSize& size) {
        auto part = file("image", "photo.jpg", service::asJpeg(service::drawLandscape(number, size)));
        part["width"] = size.width();
        part["height"] = size.height();
        return part;
    }

    const QString longName =
        "Maximiliane-Konstantina von und zu Hohenstaufen-Wallenrode-Untermeitingen, the third of that name";
    const QString markup = "<img src='https://example.com/x.png'><b>Omar</b>";
    QString chat;
};

} // namespace

TEST_F(MessageRowsTest, SavesPicturesOfTheRows) {
    for (const bool dark : {false, true}) {
        open("Launch week", {{"dark", dark}});
        save(dark ? "rows-dark" : "rows-light");
        open("Inês Duarte", {{"dark", dark}});
        save(dark ? "direct-dark" : "direct-light");
    }
    AppAppearance chosen(elis.session());
    chosen.bubble = AppAppearance::Green;
    chosen.avatars = false;
    open("Maya Lindqvist", {{"appearance", QVariant::fromValue(&chosen)}});
    save("green-with-tails");
    open("Launch week");
}

TEST_F(MessageRowsTest, UnsentMessagesCanBeRemoved) {
    open("Launch week", {{"height", 900}});
    QTemporaryDir folder;
    const auto photo = folder.filePath("photo.jpg"), notes = folder.filePath("Notes.txt");
    service::drawLandscape(4, {1200, 900}).save(photo);
    QFile(notes).open(QIODevice::WriteOnly);
    const auto parent = conversation->history.rows().front()->messageId;
    conversation->outbox.set(
        {{.draft = {.text = "This one is there", .parentId = parent}, .accepted = true},
         {.draft = {.text = "With a photo", .files = {{.url = QUrl::fromLocalFile(photo)}}}},
         {.draft = {.files = {{.url = QUrl::fromLocalFile(notes)}}},
          .error = "The connection was lost, and nobody knows when it will come back.",
          .retryable = true},
         {.draft = {.text = "Never"}, .error = "Too long"}});
    update();
    save("sends");
    EXPECT_TRUE(named("Retry"));
    EXPECT_TRUE(named("Edit"));
    click(named("Remove"));
    EXPECT_EQ(conversation->outbox.sends().size(), 3u);
}

TEST_F(EveryKindTest, RowsHaveTheirFinalHeightImmediately) {
    open("Everything", {{"height", 3800}});
    const auto heights = [this] {
        std::map<QQuickItem*, double> heights;
        for (auto* row : list->childItems().front()->childItems())
            if (row->isVisible())
                heights[row] = row->implicitHeight();
        return heights;
    };
    const auto before = heights();
    ASSERT_GE(before.size(), 14u);
    // Enough time for fonts and photos to load.
    QTest::qWait(300);
    picture();
    EXPECT_EQ(heights(), before);
    save("every-light");
    open("Everything", {{"height", 3800}, {"dark", true}});
    save("every-dark");
}

TEST_F(EveryKindTest, PhotosExpand) {
    open("Everything", {{"height", 3800}});
    const auto photo = [this] { return named("Open image 2 of 2")->mapRectToScene({}); };
    const auto folded = photo();
    click(named("Expand 2"));
    EXPECT_TRUE(named("Collapse"));
    EVENTUALLY(photo().y() > folded.y() + 100);
    save("unfolded");
    // The photos stay expanded when the row is created again.
    open("Everything", {{"height", 3800}});
    click(named("Collapse"));
    EXPECT_FALSE(named("Collapse"));
}

/// Creating the message again would stop a playing recording and clear the selected text.
TEST_F(MessageRowsTest, AReactionDoesNotRecreateTheMessage) {
    const auto id = service.say(service.direct("elis", "maya"), "maya", "Done");
    open("Maya Lindqvist");
    const auto* const before = named("Done");
    ASSERT_TRUE(before);
    for (const bool reacts : {true, false}) {
        auto& reactions = service.world.messages.edit(id).reactions;
        reacts ? void(reactions["🎉"] = {service.id("maya")}) : reactions.clear();
        await(conversation->historySync.load({.recheck = true}));
        update();
        save(reacts ? "badge" : "no-badge");
        EXPECT_EQ(named("Show reactions") != nullptr, reacts);
        EXPECT_EQ(named("Done"), before);
    }
}

TEST_F(MessageRowsTest, ShowsAllReactionsToAShortMessageInsideTheChat) {
    for (const auto* const author : {"maya", "elis"}) {
        const auto id = service.say(service.direct("elis", "maya"), author, "Hi");
        for (const auto* const emoji : {"🎉", "👍", "😀", "🚀"})
            service.world.messages.edit(id).reactions[emoji] = {service.id("maya"), service.id("elis")};
        open("Maya Lindqvist");
        const auto* const badge = named("Show reactions");
        ASSERT_TRUE(badge);
        const auto place = badge->mapRectToItem(list, badge->boundingRect());
        EXPECT_GE(place.left(), 0) << author;
        EXPECT_LE(place.right(), list->width()) << author;
        save(QString("reactions of ") + author);
        service.world.messages.edit(id).reactions.clear();
    }
}

TEST_F(MessageRowsTest, DecidedApprovalsRevealHiddenCharacters) {
    open("Launch week");
    ChatMessage message{.messageId = "decided", .author = {.role = "assistant"}};
    message.content.decision = ChatDecision{.kind = "approval",
                                            .question = QString("Pay invoice") + QChar(0x202e) + "fdp?",
                                            .fundsSource = "Travel card",
                                            .amount = "98.00",
                                            .currency = "EUR",
                                            .status = "answered",
                                            .answer = ChatDecision::Answer{.optionId = "approve"}};
    TranscriptRow row;
    row.message = SharedMessage(message);
    MessageBubbleModel bubble;
    bubble.row = &row;
    bubble.conversation = conversation.get();
    bubble.store = &store;
    EXPECT_EQ(bubble.line.value(), "Allowed · Pay invoice\\u202efdp?");
    const auto shown = bubble.elements.value().front().toMap()["text"].value<StyledText>();
    ASSERT_EQ(shown.paragraphs.size(), 2u);
    EXPECT_EQ(plainText(shown.paragraphs.back().runs), QString("98.00 EUR\u2028Travel card"));
}

TEST_F(MessageRowsTest, TextStaysSelectedWhenThePointerLeaves) {
    open("Launch week");
    const auto selected = [&] {
        return first(*window.contentItem(),
                     [](QQuickItem* item) { return !item->property("selectedText").toString().isEmpty(); });
    };
    QPoint place;
    EVENTUALLY(first(*window.contentItem(), [&](QQuickItem* item) {
        place = item->mapToScene(QPointF(20, item->height() / 2)).toPoint();
        return item->isVisible() && qobject_cast<PaintedText*>(item) && item->width() > 60 &&
               place.y() > 150 && place.y() < window.height() - 150;
    }));
    QTest::mouseMove(&window, place);
    QTest::mouseDClick(&window, Qt::LeftButton, {}, place);
    EVENTUALLY(selected());
    QTest::mouseMove(&window, QPoint(2, 2));
    QTest::qWait(50);
    EXPECT_TRUE(selected());
}

TEST_F(MessageRowsTest, LongTextsAreReadAndCopiedCompletely) {
    QStringList lines;
    for (int number = 1; number <= 20'000; ++number)
        lines += QStringLiteral("line%1").arg(number);
    const auto chat = service.group("Long", {"elis", "maya"});
    service.chats.post(*service.world.chats.find(chat),
                       {.author = service.id("maya"), .content = service::textContent(lines.join('\n'))});
    open("Long");
    const auto text = [&] {
        return qobject_cast<ScrolledText*>(first(*window.contentItem(), [](QQuickItem* item) {
            return item->isVisible() && qobject_cast<ScrolledText*>(item);
        }));
    };
    EVENTUALLY(text());
    const auto wordAt = [&](qreal y) {
        picture();
        QTest::mouseDClick(&window, Qt::LeftButton, {}, text()->mapToScene(QPointF(10, y)).toPoint());
        return text()->selectedText();
    };
    EXPECT_EQ(wordAt(text()->height() - 5), "line20000");
    press(Qt::Key_A, Qt::ControlModifier);
    press(Qt::Key_C, Qt::ControlModifier);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), lines.join('\n'));
    list->scrollByKey(Qt::Key_Home);
    EVENTUALLY(text() && text()->mapToScene(QPointF()).y() > 0);
    picture();
    EXPECT_EQ(wordAt(5), "line1");
}

TEST_F(MessageRowsTest, DescribesEventsInTheGroup) {
    open("Launch week");
    const auto maya = service.id("maya");
    using Activity = ChatMessage::Content::Activity;
    const std::tuple<const char*, Activity, const char*> cases[] = {
        {"group_created", {}, "Group created"},
        {"group_updated", {.field = "description", .newName = "Design"}, "Group renamed to Design"},
        {"group_updated", {.field = "description"}, "Group description updated"},
        {"role_changed", {.userId = conversation->accountID(), .newRole = "admin"}, "You are now an admin"},
        {"role_changed", {.userId = maya, .newRole = "member"}, "Maya Lindqvist is now a member"},
        {"member_removed", {}, "A member was removed from the group"},
        {"member_removed", {.userId = conversation->accountID()}, "You were removed from the group"},
        {"member_joined", {.userId = "somebody", .displayName = "Omar"}, "Omar joined the group"},
        {"member_joined", {.displayName = "عمر"}, "\u200E\u2067عمر\u2069 joined the group"},
        {"join_policy_changed", {.newPolicy = "open_qr"}, "Anyone with the link can join"},
        {"join_policy_changed", {}, "Joining permissions changed"},
    };
    for (const auto& [event, activity, line] : cases) {
        ChatMessage message{.author = {.role = "system"},
                            .content = {.contentType = "activity", .eventType = event}};
        message.content.data = activity;
        EXPECT_EQ(activityLine(message, *conversation), line);
    }
}

TEST_F(MessageRowsTest, OnlyGroupsNameTheCaller) {
    service.agent("Nova", "elis");
    const QJsonObject call{{"call_type", "voice"}, {"outcome", "missed"}};
    service.chats.post(
        *service.world.chats.find(service.direct("elis", "nova")),
        {.author = service.id("nova"),
         .content = {{"content_type", "activity"}, {"event_type", "people_call_ended"}, {"data", call}},
         .role = "assistant"});
    open("Nova");
    auto* const row = named("View profile of Nova")->parentItem();
    EXPECT_FALSE(first(*row->property("column").value<QQuickItem*>(),
                       [](QQuickItem* item) { return item->property("text") == "Nova"; }));
}

TEST(MessageBubbleModelTest, LimitsTheWidthOfBubbles) {
    const std::pair<int, int> cases[] = {{100, 0},   {130, 0},   {200, 70},   {300, 170}, {400, 260},
                                         {500, 294}, {900, 550}, {1000, 560}, {1200, 560}};
    for (const auto& [pane, widest] : cases)
        EXPECT_EQ(widthLimit(pane), widest) << pane;
}
