#include "HistoryPassage.h"
#include "HistorySync.h"
#include "NetworkError.h"
#include "RecentChats.h"
#include "SignedInUser.h"

using service::Fault;
using Direction = HistoryPassage::Direction;

namespace {

/// Nora reads her chat with Hana.
class HistoryPassageTest : public testing::Test {
protected:
    void say(int count) {
        for (int number = 0; number < count; ++number)
            ids.push_back(nora.service.say(conversation, "hana", QString::number(ids.size() + 1)));
    }
    /// Steps of an agent's work, which aren't shown.
    void work(int count) {
        for (int step = 0; step < count; ++step)
            nora.service.chats.post(
                row(),
                {.author = nora.service.id("hana"), .content = service::textContent("step"), .role = "tool"});
    }
    const service::Chat& row() const { return *nora.service.world.chats.find(conversation); }
    void openChat() {
        const auto shown = nora.service.chats.row(row(), nora.service.id("nora"));
        chat = makeSharedDeletedLater<Conversation>(fromJson<Chat>(shown, Keys::snakeCase), nora.session());
        await(chat->historySync.load({}));
    }
    const QString& id(int number) const { return ids[size_t(number - 1)]; }
    /// The numbers of the first and last message; zeros if one between them is missing.
    static std::pair<int, int> span(const std::vector<SharedMessage>& rows) {
        const auto number = [](const SharedMessage& message) {
            return message->content.displayText().toInt();
        };
        const std::pair ends(number(rows.front()), number(rows.back()));
        return ends.second - ends.first + 1 == int(rows.size()) ? ends : std::pair(0, 0);
    }

    SignedInUser nora;
    const QString conversation = nora.service.direct("nora", "hana");
    std::vector<QString> ids;
    std::shared_ptr<Conversation> chat;
};

} // namespace

TEST_F(HistoryPassageTest, GrowsUntilItReachesTheNewestMessages) {
    say(150);
    work(250);
    say(150);
    openChat();
    const auto passage = await(HistoryPassage::open(chat.get(), id(100)));
    EXPECT_EQ(span(passage->rows()), std::pair(31, 130));
    for (int step = 0; step < 2; ++step) {
        EXPECT_FALSE(await(passage->extend(Direction::older)));
        EXPECT_EQ(span(passage->rows()), std::pair(1, 130));
    }
    EXPECT_FALSE(await(passage->extend(Direction::newer)));
    EXPECT_EQ(span(passage->rows()), std::pair(1, 150));
    EXPECT_TRUE(await(passage->extend(Direction::newer)));
    EXPECT_EQ(passage->error.value(), "");

    EXPECT_EQ(span(chat->history.loadedRows()), std::pair(1, 300));
    EXPECT_EQ(span(chat->history.rows()), std::pair(201, 300));
    passage->join();
    EXPECT_EQ(span(chat->history.rows()), std::pair(1, 300));
}

TEST_F(HistoryPassageTest, FindsTheFirstUnreadMessageBeforeManyHiddenOnes) {
    say(50);
    nora.service.chats.read(row(), nora.service.id("nora"), 50);
    work(200);
    say(250);
    openChat();
    const auto passage = await(HistoryPassage::firstUnread(chat.get(), 50));
    ASSERT_TRUE(passage);
    EXPECT_EQ(passage->history().unreadStart(chat->chat, chat->accountID()), id(51));
    // Messages from 201 on are already loaded.
    EXPECT_FALSE(await(HistoryPassage::firstUnread(chat.get(), 400)));
}

TEST_F(HistoryPassageTest, OpensAMessageBetweenHugeOnes) {
    say(300);
    openChat();
    for (const int number : {105, 115, 125})
        nora.service.chats.change(
            *nora.service.world.messages.find(id(number)),
            [](service::Message& message) { message.metadata["anything"] = QString(23'000'000, 'a'); });
    const auto passage = await(HistoryPassage::open(chat.get(), id(100)));
    EXPECT_EQ(span(passage->rows()).second, 130);
    EXPECT_LE(span(passage->rows()).first, 100);
}

TEST_F(HistoryPassageTest, DoesNotRestoreAMessageThatIsDeletedDuringALoad) {
    say(300);
    openChat();
    const char* const route = "/api/v1/conversations/{id}/messages";
    const auto pages = nora.service.server.requests("GET", route).size();
    nora.service.server.fault("GET", route, {.kind = Fault::dripped, .span = 100ms, .times = 1});
    std::shared_ptr<HistoryPassage> passage;
    TaskScope scope;
    scope.start([&]() -> Task<> { passage = co_await HistoryPassage::open(chat.get(), id(100)); });
    EVENTUALLY(nora.service.server.requests("GET", route).size() > pages);
    nora.service.chats.remove(*nora.service.world.messages.find(id(90)), nora.service.id("nora"));
    chat->history.remove(id(90));
    EVENTUALLY(passage);
    EXPECT_TRUE(passage->history().message(id(89)));
    EXPECT_FALSE(passage->history().message(id(90)));
}

TEST_F(HistoryPassageTest, DetectsChangesDuringAnOutage) {
    ManualClock clock;
    say(300);
    nora.service.chats.recall(*nora.service.world.messages.find(id(15)));
    openChat();
    while (chat->history.loaded().cursor)
        await(chat->historySync.load({.older = true})); // so that all of them are on the disk
    openChat();
    const auto passage = await(HistoryPassage::open(chat.get(), id(20)));
    const auto reviewed = [&] {
        await(chat->historySync.load({.recheck = true}));
        clock.advance(350ms);
        EVENTUALLY(!chat->historySync.isReviewing());
        return await(RecentChats::of(chat->session)->history(conversation, 5000))->history.messages.size();
    };
    const auto& messages = nora.service.world.messages;
    nora.service.chats.react(*messages.find(id(10)), nora.service.id("hana"), "👍", true);
    EXPECT_EQ(reviewed(), 300u);
    EXPECT_TRUE((*chat->history.loadedMessage(id(10)))->reactions);

    nora.service.chats.change(*messages.find(id(5)), [](service::Message& message) {
        message.content = service::textContent("five");
    });
    EXPECT_EQ(reviewed(), 295u);
    EXPECT_EQ((*chat->history.loadedMessage(id(5)))->content.displayText(), "five");
}

TEST_F(HistoryPassageTest, ThrowsInterruptedAfterTheHistoryWasReset) {
    say(300);
    openChat();
    const auto passage = await(HistoryPassage::open(chat.get(), id(100)));
    const auto before = await(HistoryPassage::older(chat.get(), *chat->history.loaded().cursor));
    EXPECT_EQ(span(before->rows()), std::pair(101, 200));

    chat->historySync.applyClear(chat->history.loaded().clearPage(150));
    EXPECT_THROW(await(HistoryPassage::open(chat.get(), id(100))), NetworkError);
    EXPECT_FALSE(await(passage->extend(Direction::older)));
    passage->join();
    EXPECT_EQ(span(chat->history.rows()), std::pair(201, 300));

    const auto other = nora.service.say(nora.service.direct("nora", "omar"), "omar", "Elsewhere");
    EXPECT_THROW(await(HistoryPassage::open(chat.get(), other)), NetworkError);
}
