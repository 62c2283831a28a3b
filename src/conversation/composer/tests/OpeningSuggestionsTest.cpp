#include "OpeningSuggestions.h"
#include "Outbox.h"
#include "StoreTest.h"
#include "ViewTest.h"

#include <QSignalSpy>

namespace {

/// Creates Nora's chat with a new agent, which proposes first messages. Returns its id.
QString welcome(Service& service) {
    const auto& agent = service.agent("scout", "nora");
    const auto& room = service.chats.direct(service.id("nora"), agent.id);
    service.chats.post(
        room, {.author = agent.id,
               .content = ::service::textContent("Hello!"),
               .role = "assistant",
               .metadata = {{"source", "signup_agent_opening"},
                            {"suggestions", QJsonArray{" Plan ", "Plan", "", "Find", "Write", "More"}}}});
    return room.id;
}

class OpeningSuggestionsTest : public StoreTest {
protected:
    OpeningSuggestionsTest() {
        start();
        await(store->inbox.load({}));
    }

    const QString chat = welcome(nora.service);
};

class OpeningSuggestionsViewTest : public ViewTest {
protected:
    ~OpeningSuggestionsViewTest() override { show("Item {}"); }

    SignedInUser nora;
};

} // namespace

TEST_F(OpeningSuggestionsTest, AreShownUntilTheUserHasWritten) {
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

TEST_F(OpeningSuggestionsViewTest, EmitASignalWhenOneWasSent) {
    const auto room = makeSharedDeletedLater<Conversation>(
        Chat{.conversationId = welcome(nora.service), .type = "direct"}, nora.session());
    await(room->historySync.load({}));
    auto* const view = show("OpeningSuggestions { width: 600 }", {{"room", QVariant::fromValue(room.get())}});
    QSignalSpy sent(view, SIGNAL(sent()));
    click(named("Find"));
    EXPECT_EQ(sent.size(), 1);
    EXPECT_FALSE(named("Find"));
}
