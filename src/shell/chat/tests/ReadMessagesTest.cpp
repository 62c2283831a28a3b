#include "ChatScreenTest.h"
#include "SystemEvents.h"

namespace {

class ReadMessagesTest : public ChatScreenTest {
protected:
    int unread(const QString& chat) {
        const auto id = nora.service.id("nora");
        const auto& record = nora.service.chats.chat(chat, id);
        return nora.service.chats.unread(record, *record.member(id));
    }
};

} // namespace

TEST_F(ReadMessagesTest, MarksVisibleMessagesAsRead) {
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

TEST_F(ReadMessagesTest, ACoveredChatIsNotReadAndTakesNoKeys) {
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
TEST_F(ReadMessagesTest, MarksNothingAsReadWhileTheScreenIsLocked) {
    store->windowActive = true;
    open(hana);
    say(hana, 1);
    EVENTUALLY(!store->active->history.rows().empty() && unread(hana) == 0);
    EXPECT_EQ(store->viewedConversation(), hana);

    SystemEvents::shared().setAway("locked", true);
    EXPECT_EQ(store->viewedConversation(), QString());
    say(hana, 2);
    EVENTUALLY(store->active->history.rows().size() == 3);
    runReadyTasks();
    picture();
    EXPECT_EQ(unread(hana), 2);

    SystemEvents::shared().setAway("locked", false);
    EXPECT_EQ(store->viewedConversation(), hana);
    EVENTUALLY(unread(hana) == 0);
}
