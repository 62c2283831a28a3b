#include "Tickles.h"

#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageActions.h"
#include "SenderProfile.h"
#include "SignedInUser.h"
#include "Tickle.h"
#include "TickleModel.h"

using service::Fault;

namespace {

const QByteArray route = "/api/v1/conversations/{id}/messages";

class TicklesTest : public testing::Test {
protected:
    TicklesTest() {
        await(store.inbox.load({}));
        chat = store.conversation(*store.inbox.row(id));
        await(chat->historySync.load({}));
        await(chat->membership.loadDetails(false));
        QObject::connect(&chat->get<Tickles>(), &Tickles::sent,
                         [this](const ChatMessage&, const ChatMessage& tickle) { sent.push_back(tickle); });
    }
    ChatMessage message(const QString& id) const { return **chat->history.loadedMessage(id); }
    size_t sends() { return nora.service.server.requests("POST", route).size(); }

    SignedInUser nora;
    const QString id = nora.service.direct("nora", "hana");
    const QString hello = nora.service.say(id, "hana", "Hello");
    const QString own = nora.service.say(id, "nora", "Hi");
    ChatStore& store = nora.session().get<ChatStore>();
    std::shared_ptr<Conversation> chat;
    std::vector<ChatMessage> sent;
};

} // namespace

TEST_F(TicklesTest, OnlyNudgesOtherPeopleAndOneAtATime) {
    auto& tickles = chat->get<Tickles>();
    EXPECT_FALSE(tickles.target(message(own)));
    ASSERT_EQ(tickles.target(message(hello))->name(), "Hana");
    tickles.tickle(message(hello));
    tickles.tickle(message(hello));
    EVENTUALLY(sent.size() == 1);
    EXPECT_EQ(sends(), 1u);
    EXPECT_TRUE(canRecallTickle(sent.front(), chat->accountID(), *sent.front().date()));
    EVENTUALLY(store.inbox.row(id)->lastMessagePreview == "You tickled Hana");
    EXPECT_FALSE(store.inbox.tickles.needsLookup(*store.inbox.row(id)));
}

TEST_F(TicklesTest, FindsANudgeWhoseResponseIsLostAndReportsAFailure) {
    auto& tickles = chat->get<Tickles>();
    nora.service.server.fault("POST", route, {.kind = Fault::handledThenCut});
    tickles.tickle(message(hello));
    EVENTUALLY(!sent.empty());
    EXPECT_TRUE(chat->get<MessageActions>().error.value().isEmpty());
    nora.service.server.fault("POST", route, {.kind = Fault::refused, .status = 403});
    tickles.tickle(message(hello));
    EVENTUALLY(!chat->get<MessageActions>().error.value().isEmpty());
    EXPECT_EQ(sent.size(), 1u);
}

TEST_F(TicklesTest, ANudgeCanBeRecalledEvenIfTheHistoryDoesNotContainIt) {
    TickleModel model;
    model.conversation = chat.get();
    model.messageId = hello;
    QString tickle;
    QObject::connect(&model, &TickleModel::sent,
                     [&](const QString&, const QString&, const QString& id) { tickle = id; });
    nora.service.server.fault("GET", route, {.kind = Fault::refused, .status = 500});
    model.send();
    EVENTUALLY(!tickle.isEmpty());
    ASSERT_FALSE(chat->history.loadedMessage(tickle));
    model.recall(tickle);
    EVENTUALLY(nora.service.world.messages.find(tickle)->isRecalled());
}

TEST_F(TicklesTest, RepeatedClicksOnAnEmojiReactOnlyOnce) {
    auto& actions = chat->get<MessageActions>();
    const auto shown = message(hello);
    const QByteArray reactions = "/api/v1/conversations/{id}/messages/{message}/reactions";
    const auto requests = [&](const char* method) {
        return nora.service.server.requests(method, reactions).size();
    };
    actions.react("👍", shown);
    actions.react("👍", shown);
    EVENTUALLY(message(hello).hasReaction("👍", chat->accountID()));
    const auto reacted = message(hello);
    actions.react("👍", reacted);
    EVENTUALLY(!message(hello).hasReaction("👍", chat->accountID()));
    EXPECT_EQ(requests("POST"), 1u);
    EXPECT_EQ(requests("DELETE"), 1u);
}

TEST(SenderProfileTest, AgentsWithoutAnAccountHaveANameOnly) {
    ChatMessage message{.author = {.user = {.id = "a", .displayName = "Ada"}, .role = "user"}};
    EXPECT_EQ(senderProfile(message)->id, "a");
    message.author.user.id.clear();
    EXPECT_FALSE(senderProfile(message));
    message.author.role = "tool";
    EXPECT_FALSE(senderProfile(message));
    message.author.role = "assistant";
    EXPECT_FALSE(senderProfile(message));
    message.author.assistant = ChatMessage::Author::Assistant{{"as1"}, {"Scout"}};
    EXPECT_EQ(senderProfile(message), (Person{.displayName = "Scout", .kind = "agent"}));
    message.author.user.userType = 1;
    EXPECT_EQ(senderProfile(message)->displayName, "Ada");
}
