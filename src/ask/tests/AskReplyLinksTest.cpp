#include "AskReplyLinks.h"
#include "Chat.h"
#include "KeyValueStore.h"

#include <gtest/gtest.h>

namespace {

/// Nora has asked her agent Atlas for answers to two other chats.
class ReplyLinks : public testing::Test {
protected:
    ReplyLinks() {
        links.remember(origin("ask-1", "club"));
        links.remember(origin("ask-2", "family"));
    }
    ~ReplyLinks() override { links.clear("atlas-chat"); }

    static AskReplyOrigin origin(const QString& request, const QString& chat) {
        return {.request = request,
                .account = "nora",
                .setup = "setup",
                .agent = "atlas",
                .vynChat = "atlas-chat",
                .chat = chat,
                .name = chat};
    }
    static ChatMessage message(const QString& id, qint64 sequence, const QString& author) {
        ChatMessage message{.messageId = id, .conversationId = "atlas-chat", .sequenceId = sequence};
        message.author.user.id = author;
        message.author.role = author == "atlas" ? "assistant" : "user";
        message.content.contentType = "text";
        message.content.text = "Yes, at nine.";
        return message;
    }
    static ChatMessage question(const QString& id, qint64 sequence, const QString& request) {
        auto question = message(id, sequence, "nora");
        question.requestId = request;
        return question;
    }
    static ChatMessage answer(const QString& id, const QString& parent) {
        auto answer = message(id, 90, "atlas");
        answer.parentId = parent;
        return answer;
    }
    /// Returns the answers that would be offered after a restart, each as "chat message".
    static QStringList offers(const std::vector<SharedMessage>& messages) {
        QStringList chats;
        for (const auto& reply : AskReplyLinks("nora").replies(vyn, messages))
            chats += reply.origin.chat + ' ' + reply.message;
        return chats;
    }
    static size_t waiting() {
        return KeyValueStore::standard()
            .value<std::vector<AskReplyOrigin>>(AskReplyLinks::key("nora"))
            .value_or(std::vector<AskReplyOrigin>())
            .size();
    }

    static inline const Chat vyn{.conversationId = "atlas-chat", .type = "direct", .assistantId = "setup"};
    AskReplyLinks links{"nora"};
};

} // namespace

TEST_F(ReplyLinks, RememberEachQuestionOnceForItsAccount) {
    links.remember(origin("ask-1", "other"));
    links.remember(origin("ask-3", "atlas-chat"));
    auto foreign = origin("ask-4", "club");
    foreign.account = "hana";
    links.remember(foreign);
    EXPECT_EQ(waiting(), 2u);

    links.clear("family");
    links.forget("ask-1");
    EXPECT_FALSE(KeyValueStore::standard().data(AskReplyLinks::key("nora")));
}

TEST_F(ReplyLinks, OfferTheNewestAnswerToEachQuestion) {
    links.observe({question("q1", 10, "ASK-1"), question("q2", 11, "ask-2"), question("q3", 12, "ask-1")},
                  "atlas-chat");
    EXPECT_EQ(offers({answer("a1", "q1"), answer("a2", "q2"), answer("a3", "q1"), answer("a4", "q3")}),
              QStringList({"club a3", "family a2"}));

    auto early = message("a5", 91, "atlas");
    early.metadata = ChatMessage::Metadata{.runRequestId = "Ask-2"};
    auto both = answer("a6", "q1");
    both.metadata = early.metadata;
    auto settled = message("a7", 92, "atlas");
    settled.metadata = ChatMessage::Metadata{.settledSourceMessageIds = {{"q1", "q2"}}};
    auto empty = answer("a8", "q1");
    empty.content.text = " ";
    auto deleted = answer("a9", "q1");
    deleted.deletedAt = "2026-01-01T00:00:00Z";
    EXPECT_EQ(offers({early, both, settled, empty, deleted, message("own", 93, "nora")}),
              QStringList("family a5"));
}

TEST_F(ReplyLinks, AreDeletedWithTheirQuestions) {
    const std::vector<SharedMessage> both{question("q1", 10, "ask-1"), question("q2", 20, "ask-2")};
    links.observe(both, "atlas-chat");
    // These pages contain the questions or don't cover them, so they change nothing.
    links.reconcile({.messages = both}, "atlas-chat", false);
    links.reconcile({.messages = {message("m", 30, "nora")}, .hasMore = true}, "atlas-chat", false);
    links.reconcile({}, "atlas-chat", true);
    links.removePrompt("q1", "club");
    EXPECT_EQ(waiting(), 2u);

    links.reconcile({.messages = {message("m", 15, "nora")}, .hasMore = true}, "atlas-chat", false);
    EXPECT_EQ(waiting(), 1u);
    auto recalled = question("q1", 10, "ask-1");
    recalled.content.contentType = "recalled";
    links.observe({recalled}, "atlas-chat");
    EXPECT_EQ(waiting(), 0u);
}
