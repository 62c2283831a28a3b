#include "ChatHistory.h"
#include "ChatStore.h"
#include "Clock.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "KeyValueStore.h"
#include "MessageReminders.h"
#include "ReminderPickerModel.h"
#include "SignedInUser.h"
#include "ViewTest.h"

namespace {

class ReminderViewsTest : public ViewTest {
protected:
    ReminderViewsTest() {
        store.attachWindow();
        EVENTUALLY(store.inbox.loaded);
    }
    ~ReminderViewsTest() override { show("Item {}"); }

    void remind(const QString& chat, std::chrono::seconds in) {
        store.select(*store.inbox.row(chat));
        const auto conversation = store.retainedConversation(chat);
        await(conversation->historySync.load({}));
        ASSERT_TRUE(book().add(*conversation->history.rows().front(), conversation->chat,
                               Clock::date().addSecs(in.count())));
    }
    MessageReminders& book() const { return store.session.get<MessageReminders>(); }

    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString team = nora.service.group("Launch week", {"nora", "hana", "omar"});
    const QString door = nora.service.say(hana, "hana", "Can someone test the sign-ups before lunch?");
    const QString ready = nora.service.say(team, "omar", "Then we are ready for Thursday.");
    ChatStore& store = nora.session().get<ChatStore>();
};

} // namespace

TEST_F(ReminderViewsTest, TheLatestDueReminderIsShownAboveTheChats) {
    auto* const page = show(R"(Rectangle {
                                   id: page
                                   required property ChatStore store
                                   property int lists: 0
                                   readonly property int taken: bar.height
                                   width: 270; height: 120; color: Theme.sidebar
                                   DueReminderBar {
                                       id: bar
                                       width: 270
                                       store: page.store
                                       onListWanted: ++page.lists
                                   }
                               })",
                            {{"store", QVariant::fromValue(&store)}});
    EXPECT_EQ(page->property("taken"), 0);
    remind(hana, 1s);
    remind(team, 2s);
    EVENTUALLY(named("All Reminders (2 due)"));
    EXPECT_GT(page->property("taken").toInt(), 60);
    save("due-reminder");
    EXPECT_TRUE(named(QRegularExpression("^Launch week: ")));
    clickOnce(named("All Reminders (2 due)"));
    EXPECT_EQ(page->property("lists"), 1);
    click(named("Dismiss reminder"));
    EVENTUALLY(named(QRegularExpression("^Hana: ")));
    click(named("Dismiss reminder"));
    EVENTUALLY(page->property("taken") == 0);
}

TEST_F(ReminderViewsTest, TheListShowsAllRemindersUntilTheyAreDeleted) {
    show(R"(Rectangle {
                id: page
                required property ChatStore store
                width: 340; height: 500; color: Theme.panel
                ReminderList { x: 16; y: 16; width: 308; store: page.store }
            })",
         {{"store", QVariant::fromValue(&store)}});
    EXPECT_TRUE(named("No reminders"));
    remind(hana, 1s);
    remind(team, 1h);
    EVENTUALLY(named("Earlier") && named("Upcoming"));
    // No program shows notifications in this test.
    EVENTUALLY(named(QRegularExpression("notifications are unavailable")));
    save("reminder-list");
    click(named("Delete reminder"));
    click(named("Delete reminder"));
    EVENTUALLY(named("No reminders"));
}

TEST_F(ReminderViewsTest, ThePickerSetsOrRejectsATime) {
    remind(hana, 1h);
    const auto conversation = store.retainedConversation(hana);
    const auto first = book().items.value().front().id;
    auto* const page = show(R"(Rectangle {
                                   id: page
                                   required property Conversation conversation
                                   required property string message
                                   function begin() { sheet.open() }
                                   width: 500; height: 420; color: Theme.content
                                   ReminderPicker { id: sheet; conversation: page.conversation; messageId: page.message }
                               })",
                            {{"conversation", QVariant::fromValue(conversation.get())}, {"message", door}});
    QMetaObject::invokeMethod(page, "begin");
    EVENTUALLY(named("Change Reminder"));
    save("reminder-picker");
    click(named(QRegularExpression("^Tomorrow")));
    EVENTUALLY(!named("Change Reminder"));
    EXPECT_NE(book().items.value().front().id, first);
    EXPECT_EQ(book().items.value().front().date.toLocalTime().time(), QTime(9, 0));
}

TEST_F(ReminderViewsTest, OffersNewTimesWhenTheOldOnesHavePassed) {
    remind(hana, 1h);
    ManualClock clock;
    clock.setDateTime(QDateTime(QDate(2030, 5, 2), QTime(9, 0)));
    ReminderPickerModel picker;
    picker.conversation = store.retainedConversation(hana).get();
    picker.messageId = door;
    picker.componentComplete();
    bool isDone = false;
    QObject::connect(&picker, &ReminderPickerModel::done, [&] { isDone = true; });
    clock.advance(2h);
    picker.setLater();
    EXPECT_TRUE(picker.refused);
    EXPECT_FALSE(isDone);
    picker.setLater();
    EXPECT_TRUE(isDone);
}
