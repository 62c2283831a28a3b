#include "RecentChats.h"

#include "Awaiting.h"

#include <QFileInfo>

namespace {

struct RecentChatsTest : testing::Test {
    ~RecentChatsTest() override { recent.removeAll(); }

    RecentChats recent{"nora"};
    Chat chat{.conversationId = "room", .type = "direct", .title = "Hana", .lastMessagePreview = "Hello"};
};

} // namespace

TEST_F(RecentChatsTest, KeepsRecords) {
    EXPECT_FALSE(await(recent.read<QStringList>("recent-forwards")));
    recent.save(QStringList{"room"}, "recent-forwards");
    recent.save(QList{chat});
    EXPECT_EQ(await(recent.read<QStringList>("recent-forwards")), QStringList{"room"});
    EXPECT_EQ(await(RecentChats("nora").read<QList<Chat>>()), QList{chat});
    EXPECT_FALSE(await(RecentChats("hana").read<QList<Chat>>()));

    Files::write(recent.directory + "/inbox", "[{");
    EXPECT_FALSE(await(recent.read<QList<Chat>>()));
}

TEST_F(RecentChatsTest, ReturnsTheLastChatOnlyOnce) {
    recent.remember(chat);
    auto shown = chat;
    shown.lastMessagePreview.reset();
    EXPECT_EQ(await(recent.takeLast()), shown);
    EXPECT_FALSE(await(recent.takeLast()));
}

TEST_F(RecentChatsTest, RestoresAndFindsStoredMessages) {
    HistoryPage page{.historyMembershipId = "stay", .receipt = Delivery{}};
    page.messages.push_back(ChatMessage{.messageId = "message",
                                        .conversationId = "room",
                                        .sequenceId = 1,
                                        .author = {.role = "user"},
                                        .content = {.contentType = "text", .text = "Good morning"}});
    const auto matches = [&] {
        return await(recent.matches({"morning"}, {{"room", {}}}, HistoryQuery::Kind::all, {}))["room"].size();
    };
    recent.storeHistory(page, "room");
    EXPECT_EQ(matches(), 1u);
    const auto cached = await(recent.history("room", 150));
    ASSERT_TRUE(cached);
    EXPECT_EQ(cached->history.messages, page.messages);
    EXPECT_EQ(cached->history.membership, "stay");
    EXPECT_EQ(cached->receipt, Delivery{});
    EXPECT_EQ(await(recent.attachmentHistory(Files::hashedName("room"))), page.messages);
    EXPECT_TRUE(await(recent.attachmentHistory(Files::hashedName("other"))).empty());
    EXPECT_FALSE(await(recent.history("other", 150)));

    recent.forget("message", "room", false);
    EXPECT_EQ(matches(), 0u);

    recent.storeHistory(page, "room");
    const auto photo = recent.mediaFile("room", "photo", "image");
    Files::makeFolder(QFileInfo(photo).path());
    Files::write(photo, "x");
    recent.remove("room");
    EXPECT_FALSE(await(recent.history("room", 150)));
    EXPECT_FALSE(QFile::exists(photo));
}

TEST_F(RecentChatsTest, SkipsACancelledWrite) {
    // Keeps the thread busy until the second write has been cancelled.
    recent.save(QList<Chat>(5000, chat));
    recent.storeHistory({}, "room").cancel();
    EXPECT_FALSE(await(recent.history("room", 150)));
}

TEST_F(RecentChatsTest, RemovesEverythingOfTheAccount) {
    recent.save(QList{chat});
    recent.storeHistory({}, "room");
    RecentChats("nora").removeAll();
    EXPECT_FALSE(QFile::exists(recent.directory));

    recent.storeHistory({}, "room");
    EXPECT_TRUE(await(recent.history("room", 150)));
}
