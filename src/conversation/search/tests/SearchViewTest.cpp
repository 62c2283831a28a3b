#include "ChatEvents.h"
#include "ChatHistory.h"
#include "ChatJumps.h"
#include "ChatStore.h"
#include "ChatVisits.h"
#include "Clock.h"
#include "Inbox.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QTest>

using namespace Qt::StringLiterals;

namespace {

/// Hana and Omar write to Nora.
struct NorasChats {
    ManualClock clock;
    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString omar = nora.service.direct("nora", "omar");
    const QString hello = nora.service.say(hana, "hana", "Hello");
    const QString hey = nora.service.say(omar, "omar", "Hey");
    ChatStore* store = &nora.session().get<ChatStore>();
};

/// The search of the sidebar.
class SearchViewTest : public NorasChats, public ViewTest {
protected:
    void showSidebar() {
        await(store->inbox.load({}));
        shown = show(uR"(
            Item {
                required property ChatStore chats
                property bool entered: false
                width: 280; height: 600
                Component.onCompleted: Theme.reducedMotion = true
                ToolbarSearch {
                    id: search
                    objectName: "search"
                    width: parent.width
                    text: chats.visits.search.text
                    onTextChanged: chats.visits.search.setText(text)
                    onAccepted: inbox.openFirst()
                    onPassed: inbox.enter()
                }
                ChatInboxView {
                    id: inbox
                    y: 52; width: parent.width; height: parent.height - y
                    chats: parent.chats
                    onEntered: parent.entered = true
                    onSearchWanted: search.forceActiveFocus()
                }
            })"_s,
                     {{u"chats"_s, QVariant::fromValue(store)}});
        picture();
        click(find("search"));
    }
    /// Connects the realtime channel, so that new messages arrive.
    void connect() {
        bool connected = false;
        const auto heard =
            QObject::connect(&store->events, &ChatEvents::received,
                             [&](const ChatEvent& event) { connected |= event.type == u"connected"; });
        store->attachWindow();
        EVENTUALLY(connected);
        QObject::disconnect(heard);
    }
    QString openChat() const { return store->active.value() ? store->active->id() : QString(); }
    QString jump() const { return store->active->get<ChatJumps>().pendingMainJump; }
    /// Skips the delay after typing.
    void pause() {
        runReadyTasks();
        clock.advance(220ms);
    }

    QQuickItem* shown = nullptr;
};

} // namespace

TEST_F(SearchViewTest, OpensAMessageThatWasFound) {
    const auto lunch = nora.service.say(omar, "omar", "Lunch with Hana?");
    for (int number = 0; number < 4; ++number)
        nora.service.say(nora.service.group(QString("Team %1").arg(number), {"nora", "omar"}), "omar",
                         "Hana is late");
    showSidebar();
    type("  hana");
    EVENTUALLY(named("Search results"));
    EVENTUALLY(named("Hana"));
    pause();
    EVENTUALLY(named(QRegularExpression("^Team 3, Hana is late")));
    // The overview shows at most three messages.
    EXPECT_FALSE(named(QRegularExpression("^Omar, Lunch")));
    click(named("Show all messages"));
    pause();
    EVENTUALLY(named(QRegularExpression("^Omar, Omar, Lunch with Hana")));
    click(named(QRegularExpression("^Omar, Omar, Lunch with Hana")));
    EXPECT_EQ(openChat(), omar);
    EXPECT_EQ(jump(), lunch);

    click(named("Back to chats"));
    EVENTUALLY(named("Search results"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Search results"));
    EXPECT_TRUE(named(QRegularExpression("^Hana, Hello")));
}

TEST_F(SearchViewTest, CanBeUsedByKeyboard) {
    nora.service.say(omar, "omar", "Hello to you");
    showSidebar();
    type("om");
    // Press Return immediately, before there are any results.
    press(Qt::Key_Return);
    EVENTUALLY(openChat() == omar);
    EXPECT_TRUE(shown->property("entered").toBool());

    click(find("search"));
    find("search")->setProperty("text", "hello");
    pause();
    EVENTUALLY(named(QRegularExpression("^Hana, Hello")));
    press(Qt::Key_Down);
    EXPECT_EQ(focusName(), "Search results");
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EXPECT_EQ(openChat(), hana);
    press(Qt::Key_Up);
    press(Qt::Key_Up);
    EXPECT_TRUE(find("search")->hasActiveFocus());
}

TEST_F(SearchViewTest, DoesNotOpenAResultAfterTheFocusHasMoved) {
    nora.service.say(omar, "omar", "About zebras");
    showSidebar();
    type("zebras");
    press(Qt::Key_Return);
    shown->forceActiveFocus();
    pause();
    EVENTUALLY(named(QRegularExpression("^Omar, About zebras")));
    EXPECT_EQ(openChat(), "");
}

TEST_F(SearchViewTest, FiltersByKindSenderAndDay) {
    nora.service.say(omar, "omar", "Hello, too");
    showSidebar();
    type("hello");
    pause();
    EVENTUALLY(named(QRegularExpression("^Omar, Hello")));
    click(named("Filter messages"));
    EVENTUALLY(named("Sender"));
    EVENTUALLY(focusName() == "Sender");
    const auto* const button = focused();
    press(Qt::Key_Space);
    EVENTUALLY(named("Anyone") && focused() != button);
    type("o");
    press(Qt::Key_Return);
    EVENTUALLY(store->read_visits()->search.query.value().filters.sender);
    EXPECT_TRUE(named("Messages"));
    click(named("From"));
    const auto filters = store->read_visits()->search.query.value().filters;
    EXPECT_EQ(filters.start, Clock::date().toLocalTime().date().startOfDay());
    EXPECT_FALSE(filters.end);
    while (focusName() != "Clear")
        press(Qt::Key_Tab);
    press(Qt::Key_Space);
    EXPECT_FALSE(store->read_visits()->search.filtered);
    press(Qt::Key_Escape);

    store->read_visits()->search.setKind(int(HistoryQuery::Kind::text));
    pause();
    const QRegularExpression other("^Omar, Omar, Hello");
    EVENTUALLY(named(other));
    click(named(other), Qt::RightButton);
    EVENTUALLY(named("Filter by Sender"));
    picture();
    click(named("Filter by Sender"));
    EXPECT_EQ(store->read_visits()->search.query.value().filters.sender->id, nora.service.id("omar"));

    store->read_visits()->search.setKind(int(HistoryQuery::Kind::image));
    pause();
    EVENTUALLY(named("No matches"));
}

TEST_F(SearchViewTest, KeepsItsPositionWhileMessagesChange) {
    QString last;
    for (int number = 0; number < 80; ++number)
        last = nora.service.say(hana, "hana", QString("Hello %1").arg(number));
    showSidebar();
    connect();
    store->read_visits()->expanded = true;
    type("hello");
    pause();
    EVENTUALLY(named("More results"));
    auto* const rows = named("Search results");
    QMetaObject::invokeMethod(rows, "positionViewAtEnd");
    picture();
    click(named("More results"));
    EVENTUALLY(rows->property("count") == 81);
    rows->setProperty("contentY", 3000);
    picture();
    nora.service.chats.change(*nora.service.world.messages.find(last), [](service::Message& message) {
        message.content = service::textContent("Hello again");
    });
    for (int wait = 0; wait < 40; ++wait) {
        QCoreApplication::processEvents();
        pause();
        EXPECT_EQ(rows->property("count"), 81);
    }
    EXPECT_EQ(rows->property("contentY"), 3000);
}

TEST_F(SearchViewTest, LoadsMoreResultsDuringAReload) {
    QString last;
    for (int number = 0; number < 120; ++number)
        last = nora.service.say(hana, "hana", QString("Hello %1").arg(number));
    showSidebar();
    connect();
    store->read_visits()->expanded = true;
    type("hello");
    pause();
    EVENTUALLY(named("More results"));
    auto* const rows = named("Search results");
    QMetaObject::invokeMethod(rows, "positionViewAtEnd");
    picture();
    auto& server = nora.service.server;
    const auto requests = [&] { return server.requests("GET", "/api/v1/messages/search").size(); };
    server.fault("GET", "/api/v1/messages/search", {.kind = service::Fault::held});
    nora.service.chats.change(*nora.service.world.messages.find(last), [](service::Message& message) {
        message.content = service::textContent("Hello again");
    });
    EVENTUALLY((pause(), requests() > 1));
    click(named("More results"));
    server.removeFault("GET", "/api/v1/messages/search");
    EVENTUALLY((pause(), rows->property("count") == 100));
}

TEST_F(SearchViewTest, DoesNotRestartWhenAChatMovesUp) {
    showSidebar();
    connect();
    const auto requests = [&] {
        return nora.service.server.requests("GET", "/api/v1/conversations/search").size();
    };
    type("hello");
    pause();
    EVENTUALLY(requests() == 1);
    const auto first = [&] { return store->inbox.chats.value().front().conversationId; };
    ASSERT_EQ(first(), omar);
    nora.service.say(hana, "hana", "Are you there?");
    EVENTUALLY((pause(), first() == hana));
    QTest::qWait(50);
    EXPECT_EQ(requests(), 1);
}

TEST_F(SearchViewTest, ALabelIsAsWideAsItsText) {
    show(
        u"Item { HighlightedLabel { objectName: 'name'; fitsContent: true; width: Math.min(implicitWidth, 200) } }"_s);
    auto* const label = find("name");
    label->setProperty("text", u"Maya Lindqvist"_s);
    EXPECT_GT(label->width(), 80);
    label->setProperty("text", u"Maya Lindqvist and everybody else who works there"_s);
    EXPECT_EQ(label->width(), 200);
}
