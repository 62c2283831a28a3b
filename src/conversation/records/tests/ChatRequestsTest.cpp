#include "ChatDetails.h"
#include "ClearHistory.h"
#include "HistoryPage.h"
#include "MessageAction.h"
#include "NetworkError.h"
#include "Samples.h"

#include <gtest/gtest.h>

TEST(MessageActionTest, Requests) {
    const ChatMessage message{
        .messageId = "m/1", .conversationId = "c1", .reactions = {{{"👍", {"me"}}, {"🎉", {"you"}}}}};
    struct Case {
        MessageAction action;
        HTTPMethod method;
        const char* path;
        std::optional<Parameters> query;
        std::optional<QByteArray> body;
    };
    const std::vector<Case> cases = {
        {MessageAction::react("👍"), HTTPMethod::delete_, "/reactions", Parameters{{"emoji", "👍"}}, {}},
        {MessageAction::react("🎉"), HTTPMethod::post, "/reactions", {}, R"({"emoji":"🎉"})"},
        {MessageAction::forward("c/2"),
         HTTPMethod::post,
         "/forward",
         {},
         R"({"target_conversation_id":"c/2"})"},
        {MessageAction::remove(), HTTPMethod::delete_, "", {}, {}},
        {MessageAction::recall(), HTTPMethod::post, "/recall", {}, {}},
    };
    for (const auto& [action, method, path, query, body] : cases) {
        const auto request = action.request(message, "me");
        EXPECT_EQ(request.method, method) << path;
        EXPECT_EQ(request.path, QLatin1String("/conversations/c1/messages/m%2F1") + path);
        EXPECT_EQ(request.queryParameters, query);
        EXPECT_EQ(request.body, body);
    }
}

TEST(ClearHistoryTest, ClearsOnlyWhatTheDetailsConfirm) {
    const ChatDetails details{
        .historyMembershipId = "h", .latestSequenceId = 9, .id = "c", .members = {{{.userId = "me"}}}};
    const auto canClear = [](ChatDetails details, auto change) {
        change(details);
        try {
            ClearHistory(details, "c", "me");
            return true;
        } catch (const NetworkError& error) {
            EXPECT_EQ(error, NetworkError(NetworkError::Kind::unavailable));
            return false;
        }
    };
    EXPECT_TRUE(canClear(details, [](auto&) {}));
    EXPECT_TRUE(canClear(details, [](auto& changed) { changed.historyClearedSeq = 9; }));
    EXPECT_FALSE(canClear(details, [](auto& changed) { changed.historyClearedSeq = 10; }));
    EXPECT_FALSE(canClear(details, [](auto& changed) { changed.historyClearedSeq = -1; }));
    EXPECT_FALSE(canClear(details, [](auto& changed) { changed.latestSequenceId.reset(); }));
    EXPECT_FALSE(canClear(details, [](auto& changed) { changed.historyMembershipId = ""; }));
    EXPECT_FALSE(canClear(details, [](auto& changed) { changed.members->front().userId = "Me"; }));
    EXPECT_FALSE(canClear(details, [](auto& changed) { changed.members.reset(); }));
    EXPECT_FALSE(canClear(details, [](auto& changed) { changed.id = "other"; }));

    const ClearHistory clear(details, "c", "me");
    EXPECT_EQ(clear.request().path, "/conversations/c/history/clear");
    EXPECT_EQ(clear.request().body, R"({"history_membership_id":"h","through_sequence_id":9})");
    EXPECT_EQ(clear.confirmed({"c", "h", 12}),
              (HistoryPage{.historyClearedSeq = 12, .historyMembershipId = "h"}));
    for (const auto& other : std::vector<ClearHistory::Receipt>{{"c", "h", 8}, {"d", "h", 9}, {"c", "i", 9}})
        EXPECT_THROW(clear.confirmed(other), NetworkError);
}
