#include "RecentChats.h"

#include "Awaiting.h"

#include <QFile>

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
    recent.save(std::vector{chat});
    EXPECT_EQ(await(recent.read<QStringList>("recent-forwards")), QStringList{"room"});
    EXPECT_EQ(await(RecentChats("nora").read<std::vector<Chat>>()), std::vector{chat});
    EXPECT_FALSE(await(RecentChats("hana").read<std::vector<Chat>>()));

    Files::write(recent.directory + "/inbox", "[{");
    EXPECT_FALSE(await(recent.read<std::vector<Chat>>()));
}

TEST_F(RecentChatsTest, RemembersTheLastChatWithoutItsPreview) {
    recent.remember(&chat);
    auto shown = chat;
    shown.lastMessagePreview.reset();
    EXPECT_EQ(await(recent.lastChat()), shown);

    recent.forgetLast("other");
    EXPECT_TRUE(await(recent.lastChat()));
    recent.forgetLast("room");
    EXPECT_FALSE(await(recent.lastChat()));

    recent.remember(&chat);
    chat.type = "task";
    recent.remember(&chat);
    EXPECT_FALSE(await(recent.lastChat()));
}

TEST_F(RecentChatsTest, RemovesEverythingOfTheAccount) {
    recent.save(std::vector{chat});
    recent.removeAll();
    EXPECT_FALSE(QFile::exists(recent.directory));
}
