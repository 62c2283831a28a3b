#include "MessageReminders.h"
#include "ChatDestination.h"
#include "ChatHistory.h"
#include "KeyValueStore.h"
#include "ReminderPickerModel.h"
#include "ReminderTimeline.h"
#include "ScheduledNotifications.h"
#include "StoreTest.h"
#include "TestNotifications.h"
#include "ViewTest.h"

namespace {

/// Nora sets reminders for messages by Hana.
class MessageRemindersTest : public StoreTest {
protected:
    MessageRemindersTest() {
        QLocale::setDefault(QLocale(QLocale::English, QLocale::UnitedStates));
        clock.setDateTime(QDateTime(QDate(2027, 3, 5), QTime(14, 5, 42)));
        connect();
        EVENTUALLY(store->inbox.loaded);
        conversation = open(hana);
    }
    ~MessageRemindersTest() override {
        ScheduledNotifications::shared().withdrawAll();
        QLocale::setDefault(QLocale::system());
    }

    MessageReminders& book() const { return store->session.get<MessageReminders>(); }
    const ChatMessage& message() const { return *conversation->history.rows().front(); }
    QDateTime in(std::chrono::seconds span) const { return clock.dateTime().addSecs(span.count()); }
    QStringList bodies() const {
        QStringList bodies;
        for (const auto& [number, notification] : desktop.shown)
            bodies += notification.body;
        return bodies;
    }

    TestNotifications desktop;
    std::shared_ptr<Conversation> conversation;
};

} // namespace

TEST_F(MessageRemindersTest, AMessageHasOneReminderWhichIsShownInTime) {
    ASSERT_TRUE(book().add(message(), conversation->chat, in(60s)));
    const auto first = book().items.value().front();
    ASSERT_TRUE(book().add(message(), conversation->chat, in(120s)));
    ASSERT_EQ(book().items.value().size(), 1u);
    EXPECT_NE(book().items.value().front().id, first.id);
    runReadyTasks();
    // Advance slowly, because the program first asks the desktop whether it can show notifications.
    EVENTUALLY([&] {
        clock.advance(100ms);
        return !desktop.shown.empty();
    }());
    EXPECT_GE(clock.dateTime(), book().items.value().front().date);
    EXPECT_EQ(bodies(), QStringList("Message reminder from Hana"));
    EXPECT_FALSE(book().permissionWarning);

    start();
    ASSERT_EQ(book().due(clock.dateTime()).size(), 1u) << "The reminder has to be kept after a restart.";
    book().dismiss(book().items.value().front().id);
    EVENTUALLY(desktop.shown.empty());
    EXPECT_TRUE(book().due(clock.dateTime()).empty());
    EXPECT_EQ(book().items.value().size(), 1u);
    book().remove(book().items.value().front().id);
    EXPECT_TRUE(book().items.value().empty());
}

TEST_F(MessageRemindersTest, RejectsImpossibleReminders) {
    EXPECT_FALSE(book().add(message(), conversation->chat, clock.dateTime()));
    EXPECT_FALSE(book().add(message(), row(omar), in(60s)));
    auto recalled = message();
    recalled.content.contentType = "recalled";
    EXPECT_FALSE(book().add(recalled, conversation->chat, in(60s)));
    EXPECT_TRUE(book().items.value().empty());
}

TEST_F(MessageRemindersTest, KeepsUnreadableRemindersUnderAnotherKey) {
    const auto key = MessageReminders::key(nora.service.id("nora"));
    KeyValueStore::standard().setData(key, R"([{"id": "damaged"}])");
    start();
    EXPECT_TRUE(book().items.value().empty());
    ASSERT_TRUE(book().add(message(), conversation->chat, in(60s)));
    EXPECT_EQ(KeyValueStore::standard().data("unreadable-" + key), R"([{"id": "damaged"}])");
}

TEST_F(MessageRemindersTest, ThePickerOffersTimesThatSuitTheDay) {
    const auto picker = [&] {
        auto model = std::make_unique<ReminderPickerModel>();
        model->conversation = conversation.get();
        model->messageId = message().messageId;
        model->componentComplete();
        return model;
    };
    const auto time = [](const QDateTime& date) { return date.toLocalTime().toString("MM-dd HH:mm:ss"); };
    auto model = picker();
    EXPECT_FALSE(model->changing);
    EXPECT_EQ(model->later.value().simplified(), "Later Today · 3:05 PM");
    EXPECT_EQ(model->tomorrow.value().simplified(), "Tomorrow · 9:00 AM");
    model->setTomorrow();
    EXPECT_EQ(time(book().items.value().front().date), "03-06 09:00:00");
    model->setLater();
    EXPECT_EQ(time(book().items.value().front().date), "03-05 15:05:00");

    model = picker();
    EXPECT_TRUE(model->changing);
    EXPECT_EQ(time(model->date), "03-05 15:05:00");
    model->date = in(10s);
    model->setCustom();
    EXPECT_TRUE(model->refused) << "Without the seconds, this time has already passed.";

    clock.setDateTime(QDateTime(QDate(2027, 3, 5), QTime(23, 0)));
    model = picker();
    EXPECT_TRUE(model->changing);
    EXPECT_EQ(time(model->date), "03-06 00:00:00")
        << "For an old reminder, the suggestion is an hour from now.";
    EXPECT_EQ(model->later.value().simplified(), "");
}

TEST_F(MessageRemindersTest, BecomeDueWithoutAnyOtherEvent) {
    book().add(message(), conversation->chat, in(60s));
    const auto other = open(omar);
    book().add(*other->history.rows().front(), other->chat, in(120s));
    ReminderTimeline timeline;
    timeline.store = store;
    timeline.componentComplete();
    EXPECT_EQ(timeline.upcoming.rowCount(), 2);
    EXPECT_EQ(timeline.dueCount, 0);
    runReadyTasks();
    clock.advance(60s);
    EVENTUALLY(timeline.dueCount == 1);
    EXPECT_EQ(timeline.dueChat.value(), "Hana");
    clock.advance(60s);
    EVENTUALLY(timeline.dueCount == 2);
    EXPECT_EQ(timeline.dueChat.value(), "Omar") << "Only the latest reminder is named.";
    EXPECT_EQ(timeline.earlier.at(0).chat, "Omar");

    timeline.open(timeline.due);
    EXPECT_EQ(store->session.get<ChatDestination>().place.value(), (ChatDestination::Place{omar, hey}));
    EXPECT_EQ(timeline.dueCount, 2) << "Opening a reminder must not dismiss it.";
    timeline.dismiss(timeline.due);
    EXPECT_EQ(timeline.dueChat.value(), "Hana");
    EXPECT_EQ(timeline.earlier.rowCount(), 2);
}
