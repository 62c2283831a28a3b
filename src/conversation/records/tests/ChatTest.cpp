#include "ChatDetails.h"
#include "DirectConversation.h"
#include "FaceCodes.h"
#include "Person.h"
#include "Samples.h"
#include "SearchPages.h"

#include <gtest/gtest.h>

namespace {

Chat chat(const QString& id, std::optional<QString> lastMessageAt = {}, bool pinned = false) {
    return {
        .conversationId = id, .type = "group", .lastMessageAt = std::move(lastMessageAt), .pinned = pinned};
}

const QByteArray leastRow =
    R"({"conversation_id": "c", "type": "direct", "title": "", "pinned": false, "unread_count": 0})";

} // namespace

TEST(ChatTest, RowsAreReadStrictlyAndWrittenBack) {
    const auto minimum = decodeJson<Chat>(leastRow, Keys::snakeCase);
    EXPECT_EQ(toJson(minimum, Keys::snakeCase), parseJson(leastRow));
    EXPECT_EQ(minimum.name(), "Conversation");

    auto full = minimum;
    full.memberIds = QStringList{"a", "b", "a"};
    full.historyClearedSeq = 1LL << 60;
    full.messageRequest = {.status = "pending", .recipientId = "b"};
    full.muteNotifications = false;
    EXPECT_EQ(decodeJson<Chat>(encodeJson(full)), full);
    EXPECT_TRUE(encodeJson(full).contains("\"historyClearedSeq\":1152921504606846976"));

    const auto with = [](const char* field) {
        return fromText<Chat>(QByteArray(leastRow).replace("}", QByteArray(", ") + field + "}"));
    };
    EXPECT_EQ(with(R"("message_request": null)"), minimum);
    EXPECT_NE(with(R"("member_ids": [])"), minimum);
    EXPECT_THROW(with(R"("message_request": {"status": "pending"})"), JsonFailure);
    EXPECT_THROW(with(R"("last_message_at": 5)"), JsonFailure);
    EXPECT_THROW(fromText<InboxPage>(R"({"items": [{"conversation_id": "c", "type": "direct", "title": "",
                                                   "unread_count": 0}], "has_more": false})"),
                 JsonFailure);
}

TEST(ChatTest, PreviewsShowFaces) {
    Chat chat{.conversationId = "c", .type = "direct", .lastMessagePreview = "Hooray [party]"};
    const auto shown = FaceCodes::shown("Hooray [party]");
    ASSERT_NE(shown, "Hooray [party]");
    EXPECT_EQ(chat.preview("me"), shown);
    chat.lastMessagePreviewId = "tickle";
    EXPECT_EQ(chat.preview("me"), shown);
}

TEST(ChatTest, PreviewsNameTheSenderFirstInEveryScript) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"Omar", "see you!", "Omar · see you!"},
        {"Omar", "أهلا!", "Omar · \u200E\u2067أهلا!\u2069"},
        {"عمر", "see you!", "\u200E\u2067عمر\u2069 · see you!"},
        {"عمر", "أهلا!", "عمر · \u200E\u2067أهلا!\u2069"},
    };
    for (const auto& [sender, text, preview] : cases) {
        const Chat chat{.conversationId = "c",
                        .type = "group",
                        .lastMessagePreview = text,
                        .lastMessageSenderDisplayName = sender};
        EXPECT_EQ(chat.preview("me"), preview);
    }
}

TEST(ChatTest, InboxOrder) {
    auto task = chat("task"), via = chat("via"), channel = chat("channel"),
         capital = chat("capital", "2026-01-02");
    task.purpose = "task";
    via.viaAgentUserId = "a";
    channel.type = "channel";
    capital.purpose = "Task";
    QStringList ids;
    for (const auto& each :
         Chat::ordered({chat("silent 1"), chat("old", "2026-01-01"), task, via, channel, capital,
                        chat("silent 2"), chat("same day", "2026-01-02"), chat("pinned", {}, true),
                        chat("new", "2026-01-03"), chat("pinned new", "2026-01-01", true)}))
        ids += each.conversationId;
    EXPECT_EQ(ids, (QStringList{"pinned new", "pinned", "new", "capital", "same day", "old", "silent 1",
                                "silent 2"}));
}

TEST(ChatTest, TheOtherMember) {
    const auto peer = [](std::optional<QStringList> members, const char* type = "direct") {
        return Chat{.type = type, .memberIds = std::move(members)}.directPeerID("me");
    };
    EXPECT_EQ(peer(QStringList{"me", "you"}), "you");
    EXPECT_EQ(peer(QStringList{"you"}), "you");
    EXPECT_EQ(peer(QStringList{"me"}), std::nullopt);
    EXPECT_EQ(peer(QStringList{"you", "you", "me"}), std::nullopt);
    EXPECT_EQ(peer(QStringList{"me", "you"}, "group"), std::nullopt);
    EXPECT_EQ(peer(std::nullopt), std::nullopt);
}

TEST(ChatTest, RowOfANewDirectConversation) {
    const auto row = DirectConversation{.id = "c", .assistantId = "as"}.chat(
        {.id = "p", .avatarUrl = "https://a.example"});
    EXPECT_EQ(row, (Chat{.conversationId = "c",
                         .type = "direct",
                         .title = "Unknown",
                         .assistantId = "as",
                         .avatarUrl = "https://a.example",
                         .memberIds = QStringList{"p"}}));
    EXPECT_TRUE(row.visible());
    EXPECT_EQ((Person{.displayName = "", .username = "sam"}.name()), "sam");
}

TEST(ChatDetailsTest, Reading) {
    const auto details =
        fromText<ChatDetails>(R"({"id": "c", "members": [], "metadata": {"ownership_transfer": null},
                                                  "more": 1})");
    EXPECT_EQ(details.members, std::vector<ChatDetails::Member>());
    EXPECT_EQ(details.metadata, ChatDetails::Details());
    EXPECT_EQ(fromText<ChatDetails>(R"({"id": "c", "members": null})"), ChatDetails{.id = "c"});
    for (const auto* bad :
         {R"({"type": "group"})", R"({"id": 5})", R"({"id": "c", "members": [{"user_id": "u"}]})",
          R"({"id": "c", "metadata": {"ownership_transfer": {"id": "t", "requested_by": "u"}}})"})
        EXPECT_THROW(fromText<ChatDetails>(bad), JsonFailure) << bad;
}

TEST(ChatDetailsTest, OnlyAdminsMayMentionEveryoneByDefault) {
    ChatDetails details{.id = "c"};
    EXPECT_FALSE(details.allowsEveryone("u"));
    details.members = {{.userId = "u", .role = "member"}, {.userId = "v", .role = "Admin"}};
    EXPECT_FALSE(details.allowsEveryone("u"));
    EXPECT_FALSE(details.allowsEveryone("v"));
    details.members->push_back({.userId = "u", .role = "admin"});
    EXPECT_TRUE(details.allowsEveryone("u"));
    details.metadata = {.membersCanMentionAll = true};
    EXPECT_TRUE(details.allowsEveryone("stranger"));
}

TEST(SearchPagesTest, SkipsInvalidMatches) {
    const auto chats = fromText<ChatSearchPage>(R"({"results": [{"conversation": )" + leastRow +
                                                R"(, "message_count": 2, "match_type": "name"},
                        {"conversation": )" + leastRow +
                                                R"(, "message_count": 2}], "next_offset": null})");
    ASSERT_EQ(chats.results.size(), 1);
    EXPECT_EQ(chats.results[0].message, std::nullopt);
    EXPECT_EQ(chats.nextOffset, std::nullopt);

    const auto good = compactJson(sampleJson("text"));
    const auto messages = fromText<MessageSearchPage>(R"({"results": [{"message": {}}, {"message": )" + good +
                                                      R"(}], "has_more": true})");
    ASSERT_EQ(messages.results.size(), 1);
    EXPECT_EQ(messages.results[0].message, sample("text"));
    EXPECT_THROW(fromText<MessageSearchPage>(R"({"results": []})"), JsonFailure);
}
