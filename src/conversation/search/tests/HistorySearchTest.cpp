#include "ChatStore.h"
#include "ChatVisits.h"
#include "Inbox.h"
#include "SignedInUser.h"
#include "ViewTest.h"

using namespace Qt::StringLiterals;

namespace {

/// Shows a chat like the main window does.
class HistorySearchTest : public ViewTest {
protected:
    HistorySearchTest() {
        for (int number = 0; number < 40; ++number)
            nora.service.say(hana, "hana", QString("Message %1").arg(number));
        nora.service.say(omar, "omar", "Hey");
        store->attachWindow();
        EVENTUALLY(store->inbox.loaded);
        store->select(store->inbox.row(hana));
        show(uR"(
            Item {
                id: window
                required property ChatStore store
                width: 700; height: 600
                Component.onCompleted: Theme.reducedMotion = true
                Repeater {
                    model: window.store.active ? [{ conversation: window.store.active, visit: window.store.visits.revision }] : []
                    ConversationView {
                        required property var modelData
                        anchors.fill: parent
                        store: window.store
                        conversation: modelData.conversation
                    }
                }
            })"_s,
             {{u"store"_s, QVariant::fromValue(store)}});
        EVENTUALLY(named(QRegularExpression("^Message \\d+$")));
    }
    ~HistorySearchTest() override { show("Item {}"); }

    void search(const QString& text) {
        press(Qt::Key_F, Qt::ControlModifier);
        EVENTUALLY(focusName() == "Search messages");
        type(text);
    }
    bool isOpen() const { return named("Done"); }

    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString omar = nora.service.direct("nora", "omar");
    ChatStore* store = &nora.restart().get<ChatStore>();
};

} // namespace

TEST_F(HistorySearchTest, OpensAMessageAndReturnsToTheSearch) {
    search("message 17");
    // The search waits for a pause in typing, here in real time.
    EVENTUALLY(named(QRegularExpression("^Hana, Message 17, ")));
    EXPECT_FALSE(named(QRegularExpression("^Hana, Message 16, ")));
    click(named(QRegularExpression("^Hana, Message 17, ")));
    EVENTUALLY(!isOpen());
    EVENTUALLY(named("Message 17"));

    auto& visits = *store->read_visits();
    EXPECT_TRUE(visits.canGoBack);
    store->select(store->inbox.row(omar));
    EVENTUALLY(named("Hey"));
    EXPECT_TRUE(await(visits.move(ChatVisits::Direction::back)));
    EVENTUALLY(named("Message 17"));
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(await(visits.move(ChatVisits::Direction::back)));
    EVENTUALLY(isOpen());
    EVENTUALLY(focusName() == "Search messages");
    EXPECT_EQ(focused()->property("text"), "message 17");
    press(Qt::Key_BracketRight, Qt::ControlModifier);
    EVENTUALLY(!isOpen());
}

TEST_F(HistorySearchTest, ContinuesAtTheMessageThatWasOpenedLast) {
    const auto open = [&](const QString& name) {
        EVENTUALLY(named(QRegularExpression("^Hana, " + name + ", ")));
        click(named(QRegularExpression("^Hana, " + name + ", ")));
        EVENTUALLY(!isOpen());
    };
    // This message is far below the first results, which are the newest.
    search("message");
    EVENTUALLY(named(QRegularExpression("^Hana, Message 39, ")));
    press(Qt::Key_Down);
    press(Qt::Key_End);
    open("Message 5");
    search("");
    EVENTUALLY(named(QRegularExpression("^Hana, Message 5, ")));
    press(Qt::Key_Down);
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EVENTUALLY(!isOpen());
    EVENTUALLY(named("Message 4"));

    // The search also continues there after going back to it.
    EXPECT_TRUE(await(store->read_visits()->move(ChatVisits::Direction::back)));
    EVENTUALLY(isOpen());
    EVENTUALLY(named(QRegularExpression("^Hana, Message 4, ")));
    EVENTUALLY(focusName() == "Search messages");
    // Another text starts a new search at the top.
    type("message 3");
    EVENTUALLY(named(QRegularExpression("^Hana, Message 39, ")));
}

TEST_F(HistorySearchTest, KeepsItsTextForTheNextTime) {
    search("  ");
    EXPECT_FALSE(named("No matches"));
    type("nothing");
    EVENTUALLY(named("No matches"));
    press(Qt::Key_Return);
    EXPECT_TRUE(isOpen()) << "Return must not close the search without results.";
    press(Qt::Key_Backtab);
    EXPECT_NE(focusName(), "Search results") << "An empty list must not get the focus.";
    press(Qt::Key_Escape);
    EVENTUALLY(!isOpen());
    search("");
    EXPECT_EQ(focused()->property("text"), "  nothing");
}

TEST_F(HistorySearchTest, SelectingADayOpensItsFirstMessage) {
    search("");
    click(named("Search by date"));
    EVENTUALLY(named("Previous month"));
    EXPECT_FALSE(named("Next month")->isEnabled());
    // The current day has the focus.
    press(Qt::Key_Return);
    EVENTUALLY(!isOpen());
    EVENTUALLY(named("Message 0"));

    search("");
    click(named("Search by date"));
    EVENTUALLY(named("Previous month"));
    press(Qt::Key_PageUp);
    press(Qt::Key_Return);
    EVENTUALLY(named("No messages on this day"));
    click(named("Previous month"));
    EXPECT_FALSE(named("No messages on this day"));
}
