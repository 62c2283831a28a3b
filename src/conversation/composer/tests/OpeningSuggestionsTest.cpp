#include "OpeningSuggestions.h"
#include "Outbox.h"
#include "StoreTest.h"
#include "ViewTest.h"

#include <QSignalSpy>

namespace {

/// Creates Nora's chat with a new agent, which proposes first messages. Returns its id.
QString welcome(Service& service) {
    const auto& agent = service.agent("scout", "nora");
    const auto& conversation = service.chats.direct(service.id("nora"), agent.id);
    service.chats.post(
        conversation,
        {.author = agent.id,
         .content = ::service::textContent("Hello!"),
         .role = "assistant",
         .metadata = {{"source", "signup_agent_opening"},
                      {"suggestions", QJsonArray{" Plan ", "Plan", "", "Find", "Write", "More"}}}});
    return conversation.id;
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
    const auto conversation = open(chat);
    auto& opening = conversation->get<OpeningSuggestions>();
    EXPECT_EQ(opening.texts(), (QStringList{"Plan", "Find", "Write"}));
    EXPECT_TRUE(open(hana)->get<OpeningSuggestions>().texts().isEmpty());

    EXPECT_FALSE(opening.send(" Plan "));
    EXPECT_TRUE(conversation->outbox.sends().empty());
    EXPECT_TRUE(opening.send("Find"));
    EXPECT_TRUE(opening.texts().isEmpty());
    EXPECT_FALSE(opening.send("Find"));
    EVENTUALLY(texts(*conversation).contains("Find"));
    EXPECT_TRUE(opening.texts().isEmpty());
}

TEST_F(OpeningSuggestionsTest, DoNotComeBackWhenTheUserRecallsTheirMessage) {
    auto& service = nora.service;
    service.chats.post(*service.world.chats.find(chat),
                       {.author = service.id("nora"), .content = {{"content_type", "recalled"}}});
    EXPECT_TRUE(open(chat)->get<OpeningSuggestions>().texts().isEmpty());
}

TEST_F(OpeningSuggestionsViewTest, EmitASignalWhenOneWasSent) {
    const auto conversation = makeSharedDeletedLater<Conversation>(
        Chat{.conversationId = welcome(nora.service), .type = "direct"}, nora.session());
    await(conversation->historySync.load({}));
    auto* const view = show("OpeningSuggestions { width: 600 }",
                            {{"conversation", QVariant::fromValue(conversation.get())}});
    QSignalSpy sent(view, SIGNAL(sent()));
    click(named("Find"));
    EXPECT_EQ(sent.size(), 1);
    EXPECT_FALSE(named("Find"));
}
