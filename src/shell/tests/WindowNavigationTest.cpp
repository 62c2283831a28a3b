#include "WindowNavigation.h"
#include "ChatJumps.h"
#include "ChatVisits.h"
#include "StoreTest.h"

namespace {

class WindowNavigationTest : public StoreTest {
protected:
    WindowNavigationTest() {
        navigation.chats = store;
        await(store->inbox.load({}));
    }
    QString shown() const { return store->active.value() ? store->active.value()->id() : QString(); }
    void open(const QString& conversation, const std::optional<QString>& message = {}) {
        await(navigation.openAlert(
            {.account = store->session.account.id, .conversation = conversation, .message = message}));
    }

    WindowNavigation navigation;
};

} // namespace

TEST_F(WindowNavigationTest, OpensTheNextUnreadChat) {
    // The newest chat is at the top.
    store->select(row(omar));
    nora.service.say(omar, "omar", "More");
    await(store->inbox.load({}));
    navigation.nextUnreadChat();
    EXPECT_EQ(shown(), hana);
    // Continues at the beginning of the list, and never opens the current chat again.
    navigation.nextUnreadChat();
    EXPECT_EQ(shown(), omar);

    store->inbox.chats = QList<Chat>();
    navigation.nextUnreadChat();
    EXPECT_EQ(shown(), omar);
}

TEST_F(WindowNavigationTest, OpensTheChatOfANotification) {
    store->select(row(hana));
    open(omar, hey);
    EXPECT_EQ(shown(), omar);
    EXPECT_EQ(store->active.value()->get<ChatJumps>().pendingMainJump, hey);
    // Opening the same chat again jumps to its last message.
    open(omar);
    EXPECT_EQ(store->active.value()->get<ChatJumps>().pendingMainJump, hey);
    EXPECT_TRUE(await(store->read_visits()->move(ChatVisits::Direction::back)));

    const auto later = nora.service.direct("nora", "ines");
    nora.service.say(later, "ines", "Hola");
    open(later);
    EXPECT_EQ(shown(), later);

    open("gone");
    EXPECT_EQ(navigation.actionError, "The original chat is unavailable.");
    EXPECT_EQ(shown(), later);
}

TEST_F(WindowNavigationTest, TheLastActionWins) {
    const auto later = nora.service.direct("nora", "ines");
    nora.service.say(later, "ines", "Hola");
    const std::function<void()> wishes[] = {
        [this] { open(omar); },
        [this] { store->select(row(omar)); },
        [this] { navigation.setSearch("om"); },
    };
    for (const auto& wish : wishes) {
        store->select(row(hana));
        TaskScope scope;
        const auto slow = scope.start(navigation.openAlert(
            {.account = store->session.account.id, .conversation = later, .message = {}}));
        runReadyTasks();
        wish();
        EVENTUALLY(!slow.isRunning());
        EXPECT_NE(shown(), later);
    }
    EXPECT_EQ(navigation.search.value(), "om");
}
