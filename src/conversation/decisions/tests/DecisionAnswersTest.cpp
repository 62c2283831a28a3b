#include "DecisionAnswers.h"
#include "ChatDecisions.h"
#include "DecisionTestChat.h"
#include "NetworkError.h"

namespace {

struct DecisionAnswersTest : DecisionTestChat, testing::Test {
    void answer(const SharedMessage& message, std::optional<DecisionReply> reply) {
        await(conversation->get<ChatDecisions>().resolve(message, std::move(reply)));
    }
    bool isPending(const SharedMessage& message) {
        return nora.session().get<DecisionAnswers>().isPending(
            conversation->get<ChatDecisions>().pendingKey(message->messageId));
    }
    service::Server& server() { return nora.service.server; }
    size_t rechecks() { return server().requests("GET", askRoute).size(); }

    const DecisionReply yes{.choice = "approve"};
};

} // namespace

TEST_F(DecisionAnswersTest, AnswersChangeTheMessage) {
    const auto booking = ask(approval());
    answer(booking, yes);
    EXPECT_EQ(decision(booking).result(), "Allowed");
    EXPECT_FALSE(isPending(booking));
    EXPECT_EQ(rechecks(), 0);
    // A decision can't be changed.
    answer(booking, DecisionReply{.choice = "decline"});
    EXPECT_EQ(answers(), std::vector{QJsonObject({{"option_id", "approve"}})});

    const auto trains = ask(question());
    answer(trains, DecisionReply{.selected = QStringList{"late"}});
    EXPECT_EQ(decision(trains).result(), "The late one");
}

TEST_F(DecisionAnswersTest, AnAnswerIsSavedAlthoughItsResponseIsLost) {
    const auto booking = ask(approval());
    server().fault("POST", answerRoute, {.kind = service::Fault::truncated});
    answer(booking, yes);
    EXPECT_EQ(decision(booking).result(), "Allowed");
    EXPECT_EQ(answers().size(), 1);
}

TEST_F(DecisionAnswersTest, AnUnsavedAnswerCanBeRetried) {
    const auto booking = ask(approval());
    server().fault("POST", answerRoute, {.kind = service::Fault::refused, .status = 503, .times = 1});
    EXPECT_THROW(answer(booking, yes), std::exception);
    EXPECT_FALSE(isPending(booking));
    answer(booking, yes);
    EXPECT_EQ(decision(booking).result(), "Allowed");
}

TEST_F(DecisionAnswersTest, NoAnswerIsSentTwice) {
    const auto booking = ask(approval());
    server().fault("POST", answerRoute, {.kind = service::Fault::truncated});
    server().fault("GET", askRoute, {.kind = service::Fault::refused, .status = 503});
    EXPECT_THROW(answer(booking, yes), std::exception);
    EXPECT_TRUE(isPending(booking));
    server().removeFault("GET", askRoute);

    // The pending answer is remembered after a restart.
    DecisionAnswers later(nora.session());
    EXPECT_TRUE(later.isPending(conversation->get<ChatDecisions>().pendingKey(booking->messageId)));
    answer(booking, DecisionReply{.choice = "decline"});
    EXPECT_EQ(decision(booking).result(), "Allowed");
    EXPECT_EQ(answers().size(), 1);
    EXPECT_FALSE(isPending(booking));
}

TEST_F(DecisionAnswersTest, LoadedMessagesSettleAPendingAnswer) {
    const auto booking = ask(approval());
    server().fault("POST", answerRoute, {.kind = service::Fault::truncated});
    server().fault("GET", askRoute, {.kind = service::Fault::refused, .status = 503});
    EXPECT_THROW(answer(booking, yes), std::exception);
    ASSERT_TRUE(isPending(booking));
    await(conversation->historySync.load({}));
    EXPECT_FALSE(isPending(booking));
}

TEST_F(DecisionAnswersTest, RejectsResponsesAboutOtherDecisions) {
    const auto booking = ask(approval());
    const auto response = [&](const char* change, const QJsonValue& value) {
        auto content = approval();
        content["ask_id"] = booking->messageId;
        content["status"] = "answered";
        content[change] = value;
        return fromJson<DecisionResponse>(QJsonValue(QJsonObject{{"message_id", booking->messageId},
                                                                 {"conversation_id", chatID},
                                                                 {"content", content}}),
                                          Keys::snakeCase);
    };
    EXPECT_EQ(response("status", "answered").checked(booking).result(), "Answered");
    EXPECT_THROW(response("ask_id", "another").checked(booking), NetworkError);
    EXPECT_THROW(response("version", 2).checked(booking), NetworkError);
    EXPECT_THROW(response("kind", "poll").checked(booking), NetworkError);
}
