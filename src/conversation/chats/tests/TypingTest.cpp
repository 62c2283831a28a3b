#include "Typing.h"
#include "ConversationTest.h"

using TypingTest = ConversationTest;

TEST_F(TypingTest, IgnoresATypingSignalThatArrivesAfterTheReply) {
    const auto agent = nora.service.agent("Atlas", "nora").id;
    Conversation chat(Chat{.conversationId = "c", .type = "direct"}, nora.session());
    const auto now = Clock::date();
    const auto reply = [&](qint64 sequence) {
        return HistoryPage{
            .messages = {ChatMessage{.messageId = QString::number(sequence),
                                     .conversationId = "c",
                                     .sequenceId = sequence,
                                     .author = {.user = {.id = agent, .userType = 1}, .role = "assistant"},
                                     .content = {.contentType = "text", .text = "Done."}}}};
    };
    chat.typing.set(agent, true, now);
    EXPECT_EQ(chat.typing.people.value().size(), 1u);
    chat.historySync.merge(reply(1), false, now);
    EXPECT_TRUE(chat.typing.people.value().empty());
    chat.typing.set(agent, true, now.addMSecs(1900));
    EXPECT_TRUE(chat.typing.people.value().empty());
    chat.typing.set(agent, true, now.addMSecs(2000));
    chat.typing.expire(now.addMSecs(11'999));
    EXPECT_EQ(chat.typing.people.value().size(), 1u);
    chat.typing.expire(now.addMSecs(12'000));
    EXPECT_TRUE(chat.typing.people.value().empty());
}

TEST_F(TypingTest, ShowsWhoIsTypingWhenAChatOpens) {
    const auto agent = nora.service.agent("Atlas", "nora").id;
    Conversation chat(Chat{.conversationId = "c", .type = "direct"}, nora.session());
    const auto message = [](qint64 sequence, const QString& author, const QString& role) {
        return ChatMessage{.messageId = QString::number(sequence),
                           .conversationId = "c",
                           .sequenceId = sequence,
                           .author = {.user = {.id = author}, .role = role},
                           .content = {.contentType = "text", .text = "Hello"}};
    };
    const auto now = Clock::date();
    chat.typing.set(agent, true, now);
    chat.historySync.merge(
        {.messages = {message(1, agent, "assistant"), message(2, chat.accountID(), "user")}}, false, now);
    chat.typing.set(agent, true, now.addMSecs(100));
    EXPECT_FALSE(chat.typing.people.value().empty());
}
