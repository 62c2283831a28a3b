#include "OpeningSuggestions.h"
#include "Outbox.h"
#include "StoreTest.h"

namespace {

class OpeningSuggestionsTest : public StoreTest {
protected:
    OpeningSuggestionsTest() {
        auto& service = nora.service;
        const auto& agent = service.agent("scout", "nora");
        const auto& room = service.chats.direct(service.id("nora"), agent.id);
        chat = room.id;
        message = service.chats
                      .post(room, {.author = agent.id,
                                   .content = service::textContent("Hello!"),
                                   .role = "assistant",
                                   .metadata = {{"source", "signup_agent_opening"},
                                                {"suggestions",
                                                 QJsonArray{" Plan ", "Plan", "", "Find", "Write", "More"}}}})
                      .id;
        start();
        await(store->inbox.load({}));
    }

    QString chat;
    QString message;
};

} // namespace

TEST_F(OpeningSuggestionsTest, StandThereUntilTheUserHasWritten) {
    const auto room = open(chat);
    auto& opening = room->get<OpeningSuggestions>();
    EXPECT_EQ(opening.texts(), (QStringList{"Plan", "Find", "Write"}));
    EXPECT_TRUE(open(hana)->get<OpeningSuggestions>().texts().isEmpty());

    EXPECT_FALSE(opening.send(" Plan "));
    EXPECT_TRUE(room->outbox.sends().empty());
    EXPECT_TRUE(opening.send("Find"));
    EXPECT_TRUE(opening.texts().isEmpty());
    EXPECT_FALSE(opening.send("Find"));
    EVENTUALLY(texts(*room).contains("Find"));
    EXPECT_TRUE(opening.texts().isEmpty());
}

TEST_F(OpeningSuggestionsTest, DoNotComeBackWhenTheUserRecallsTheirMessage) {
    auto& service = nora.service;
    service.chats.post(*service.world.chats.find(chat),
                       {.author = service.id("nora"), .content = {{"content_type", "recalled"}}});
    EXPECT_TRUE(open(chat)->get<OpeningSuggestions>().texts().isEmpty());
}
