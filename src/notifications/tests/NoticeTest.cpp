#include "Notice.h"
#include "Json.h"

#include <gtest/gtest.h>

using Interaction = Notice::Interaction;

namespace {

const QByteArray plain = R"({"source":"activity","source_id":"m1","source_version":"1","is_read":false,
    "title":"Invoices","body":"Filed","created_at":"2026-01-01T00:00:00Z")";

Notice read(const QByteArray& more) {
    return decodeJson<Notice>(plain + more + '}', Keys::snakeCase);
}

} // namespace

TEST(Notice, IsParsedStrictly) {
    const auto notice = read(R"(,"data":{"message_id":"m2"},"interaction":null,"other":1)");
    EXPECT_EQ(notice.id(), "activity.m1");
    EXPECT_EQ(notice.messageId(), "m1");
    EXPECT_THROW(read(R"(,"data":{"count":1})"), JsonFailure);
    EXPECT_THROW(read(R"(,"interaction":{"interaction_type":"mention"})"), JsonFailure);
    EXPECT_EQ(read(R"(,"interaction":{"interaction_type":"mention","from_user":{}})").heading(), "Activity");
}

TEST(Notice, DescribesWhatHasHappened) {
    struct Case {
        Interaction interaction;
        const char* heading;
        const char* detail;
    };
    const Case cases[] = {
        {{.interactionType = "friend_accept", .fromUser = {.displayName = "Maya", .username = "maya"}},
         "Maya",
         "Accepted your contact request"},
        {{.interactionType = "post_like", .fromUser = {.displayName = "", .username = "maya"}},
         "maya",
         "Liked your post"},
        {{.commentId = "c", .interactionType = "post_like", .fromUser = {.username = ""}},
         "",
         "Liked your comment"},
        {{.interactionType = "friend_request"}, "Activity", "Activity"},
    };
    for (const auto& [interaction, heading, detail] : cases) {
        const Notice notice{.source = "interaction", .interaction = interaction};
        EXPECT_EQ(notice.heading(), heading);
        EXPECT_EQ(notice.detail(), detail);
        EXPECT_EQ(notice.symbol(), "person.2");
    }
    const std::tuple<const char*, const char*, const char*> symbols[] = {
        {"activity", "agent_ask", "questionmark.bubble"},
        {"delivery", "reply_failure", "exclamationmark.bubble"},
        {"activity", "other", "checklist"},
        {"delivery", "other", "bell"}};
    for (const auto& [source, type, symbol] : symbols)
        EXPECT_EQ((Notice{.source = source, .data = {{{"type", type}}}}).symbol(), symbol);
}
