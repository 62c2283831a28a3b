#include "ArtifactLink.h"
#include "Chat.h"
#include "ChatDecision.h"
#include "Clock.h"
#include "MessageReaction.h"
#include "Samples.h"
#include "SharedPart.h"
#include "Tickle.h"

#include <gtest/gtest.h>

namespace {

using Content = ChatMessage::Content;
using Part = ChatMessage::Part;

const QDateTime sentAt(QDate(2026, 3, 1), QTime(9, 0), Qt::UTC);

ChatMessage ownText(const QString& text = "Hello") {
    return {.messageId = "m",
            .conversationId = "c",
            .sequenceId = 5,
            .createdAt = "2026-03-01T09:00:00Z",
            .author = {.user = {.id = "me", .kind = "person"}, .role = "user"},
            .content = {.contentType = "text", .text = text}};
}

} // namespace

TEST(ChatMessageTest, DetectsOwnMessagesAndAgents) {
    auto message = ownText();
    EXPECT_TRUE(message.isOwn("me"));
    EXPECT_FALSE(message.isOwn("you"));
    EXPECT_FALSE(message.isVyn());
    message.metadata = ChatMessage::Metadata();
    EXPECT_TRUE(message.isOwn("me"));
    message.metadata = ChatMessage::Metadata{.isRoutineTrigger = true};
    EXPECT_FALSE(message.isOwn("me"));

    message.author.user.kind = "agent";
    EXPECT_TRUE(message.isVyn());
    EXPECT_EQ(sample("text-from-agent").author.name(), "Scout of Ada");
    EXPECT_EQ(sample("text").author.name(), "Ada Lind");
}

TEST(ChatMessageTest, DisplayText) {
    const Part a{.type = "text", .text = "a"}, b{.type = "text", .text = "b"},
        image{.type = "image", .text = "i"};
    const std::vector<std::pair<Content, QString>> cases = {
        {{.contentType = "recalled", .text = "secret"}, "Message recalled"},
        {{.contentType = "agent_ask_answer", .optionId = "approve", .outcome = "answered"}, "Allowed"},
        {{.contentType = "agent_ask_answer", .optionId = "decline", .outcome = "answered"}, "Declined"},
        {{.contentType = "agent_ask_answer", .optionId = "other", .outcome = "answered"}, ""},
        {{.contentType = "agent_ask_answer", .optionId = "approve", .outcome = "expired"}, "Expired"},
        {{.contentType = "agent_ask_answer", .outcome = "cancelled"}, "Cancelled"},
        {{.contentType = "activity",
          .text = "  ",
          .eventType = "agent_unavailable",
          .activityText = " Busy\n"},
         "Busy"},
        {{.contentType = "activity", .eventType = "agent_unavailable"},
         "This Vyn couldn’t receive the message."},
        {{.contentType = "activity", .text = "t", .eventType = "e", .activityText = " a "}, " a "},
        {{.contentType = "activity", .text = "t"}, "t"},
        {{.contentType = "activity", .eventType = "member_JOINED"}, "Member Joined"},
        {{.contentType = "activity"}, "Chat activity"},
        {{.contentType = "text", .text = "c", .parts = {a, image, b}}, "a\nb"},
        {{.text = "c", .parts = {image}}, "c"},
        {{.contentType = "text", .decision = ChatDecision{.question = "Why?"}}, "Why?"},
        {{.contentType = "agent_ask", .decision = ChatDecision{.question = "Ten bags", .title = "Order?"}},
         "Order?"},
        {{}, ""},
    };
    for (const auto& [content, text] : cases)
        EXPECT_EQ(content.displayText(), text);
}

TEST(ChatMessageTest, Attachments) {
    EXPECT_EQ(sample("text-with-files").content.attachments().size(), 4);
    EXPECT_EQ(sample("text-with-artifacts").content.attachments().size(), 0);
    EXPECT_TRUE((Content{.contentType = "recalled", .parts = {{.type = "file"}}}.attachments().empty()));
}

TEST(ChatMessageTest, MediaOfAPart) {
    ManualClock clock;
    clock.setDateTime(sentAt);
    const QString url = "https://content.example.com/a?b=c";
    EXPECT_EQ((Part{.url = url}.mediaURL()), QUrl(url));
    EXPECT_EQ((Part{.url = url, .expiresAt = "2026-03-01T09:00:00.001Z"}.mediaURL()), QUrl(url));
    EXPECT_EQ((Part{.url = url, .expiresAt = "soon"}.mediaURL()), QUrl(url));
    const std::vector<Part> without = {
        {},
        {.url = "http://content.example.com/a"},
        {.url = "HTTPS://content.example.com/a"},
        {.url = "https:///a"},
        {.url = url, .status = "deleted"},
        {.url = url, .status = "unavailable"},
        {.url = url, .status = "expired"},
        {.type = "expired_attachment", .url = url},
        {.url = url, .expiresAt = "2026-03-01T09:00:00Z"},
    };
    for (const auto& part : without)
        EXPECT_EQ(part.mediaURL(), std::nullopt) << part.url.value_or("").toStdString();
    EXPECT_FALSE((Part{.status = "deleted"}.expired()));
}

TEST(ChatMessageTest, LabelsOfParts) {
    const std::vector<std::pair<Part, QString>> cases = {
        {{.url = "https://a.example/s", .filename = "s.png", .stickerId = QUuid::createUuid()}, "Sticker"},
        {{.filename = "s.png", .status = "deleted", .stickerId = QUuid::createUuid()}, "Sticker unavailable"},
        {{.type = "file", .filename = "a.txt"}, "a.txt"},
        {{.type = "file", .filename = ""}, "File"},
        {{.type = "image_content"}, "Image"},
        {{.type = "voice"}, "Voice message"},
        {{.type = "audio_content"}, "Audio"},
        {{}, "Attachment"},
    };
    for (const auto& [part, label] : cases)
        EXPECT_EQ(part.label(), label);
}

TEST(ChatMessageTest, Preview) {
    const std::vector<std::pair<ChatMessage, QString>> cases = {
        {ownText(), "Hello"},
        {sample("live-location"), "Live Location"},
        {sample("agent-ask"), "Send an e-mail"},
        {sample("text-with-question"), "Which colours?"},
        {sample("text-quoting-post"), "See this"},
        {sample("artifact-action"), "Submitted “Save”"},
        {sample("voice"), "Voice message"},
        {sample("file"), "f.zip"},
        {sample("recalled"), "Message recalled"},
        {sample("text-deleted"), "Message unavailable"},
    };
    for (const auto& [message, preview] : cases)
        EXPECT_EQ(message.preview(), preview);

    auto files = sample("text-with-files");
    files.content.parts.erase(files.content.parts.begin(), files.content.parts.begin() + 3);
    EXPECT_EQ(files.preview(), "Media expired");

    auto cards = sample("text-with-cards");
    EXPECT_EQ(cards.preview(), "Lunch?");
    cards.content.parts.front().text = (*cards.content.sharedParts)[1].card()->equivalent();
    EXPECT_EQ(cards.preview(), "Café Noir");
    cards.content.parts.push_back({.type = "artifact", .artifactId = QUuid::createUuid(), .title = " \n"});
    EXPECT_EQ(cards.preview(), "View artifact");
}

TEST(ChatMessageTest, SupportedContent) {
    for (const auto* name :
         {"text", "live-location", "voice", "text-with-cards", "text-with-artifacts", "unknown-kind"})
        EXPECT_TRUE(sample(name).supported()) << name;
    for (const auto* name : {"recalled", "text-deleted"})
        EXPECT_FALSE(sample(name).supported()) << name;
}

TEST(ChatMessageTest, Notices) {
    auto notice = sample("credit-notice");
    EXPECT_TRUE(notice.offersCredits());
    auto metadata = *notice.metadata;
    metadata.failureNotice.reset();
    notice.metadata = metadata;
    EXPECT_TRUE(notice.offersCredits());
    metadata.creditFallbackNotice->actions[0].destination = "wallet";
    notice.metadata = metadata;
    EXPECT_FALSE(notice.offersCredits());

    EXPECT_TRUE(sample("agent-ask-answer").approvalNotice());
    EXPECT_FALSE(notice.approvalNotice());
    EXPECT_TRUE(sample("agent-ask").isDecision());
    EXPECT_TRUE(sample("text-with-question").isDecision());
    EXPECT_FALSE(sample("text").isDecision());
}

TEST(ChatMessageTest, Recall) {
    const Chat group{.conversationId = "c", .type = "group"};
    const Chat direct{.conversationId = "c", .type = "direct", .peerKind = "person"};
    const auto canRecall = [&](const ChatMessage& message, const Chat& chat, int seconds = 60,
                               const QSet<QString>& people = {"me", "you"}) {
        return message.canRecall(chat, "me", people, sentAt.addSecs(seconds));
    };
    const auto changed = [](auto change) {
        auto message = ownText();
        change(message);
        return message;
    };

    EXPECT_TRUE(canRecall(ownText(), group, 0));
    EXPECT_TRUE(canRecall(ownText(), group, 120));
    EXPECT_FALSE(canRecall(ownText(), group, 121));
    EXPECT_FALSE(canRecall(ownText(), group, -1));

    EXPECT_TRUE(canRecall(ownText(), direct));
    EXPECT_FALSE(canRecall(ownText(), {.conversationId = "c", .type = "session"}));
    EXPECT_FALSE(canRecall(ownText(), {.conversationId = "other", .type = "group"}));
    EXPECT_FALSE(canRecall(
        ownText(), {.conversationId = "c", .type = "direct", .assistantId = "a", .peerKind = "person"}));
    EXPECT_FALSE(canRecall(ownText(),
                           {.conversationId = "c", .type = "direct", .memberIds = QStringList{"me", "bot"}}));
    EXPECT_TRUE(canRecall(ownText(),
                          {.conversationId = "c", .type = "direct", .memberIds = QStringList{"me", "you"}}));

    const std::vector<ChatMessage> refused = {
        ownText(""),
        changed([](auto& message) { message.sequenceId = 0; }),
        changed([](auto& message) { message.deletedAt = "2026-03-01T09:00:10Z"; }),
        changed([](auto& message) { message.createdAt.reset(); }),
        changed([](auto& message) { message.author.user.id = "you"; }),
        changed([](auto& message) { message.content.contentType = "agent_ask_answer"; }),
        changed([](auto& message) { message.content.contentType.reset(); }),
        changed([](auto& message) { message.content.decision = ChatDecision{.question = "?"}; }),
        changed([](auto& message) {
            message.content.parts = {{.type = "artifact", .artifactId = QUuid::createUuid()}};
        }),
        changed([](auto& message) { message.metadata = ChatMessage::Metadata{.source = "automation"}; }),
        changed([](auto& message) { message.mentions = {{"you"}, {"bot"}}; }),
    };
    for (const auto& message : refused)
        EXPECT_FALSE(canRecall(message, group)) << &message - refused.data();
    EXPECT_TRUE(canRecall(changed([](auto& message) { message.mentions = {{"you"}}; }), group));

    auto tickle = changed([](auto& message) {
        message.content = {.contentType = "tickle", .tickle = Tickle{.targetDisplayName = "You"}};
        message.mentions = {{"you"}};
    });
    EXPECT_TRUE(canRecall(tickle, direct));
    EXPECT_FALSE(canRecall(tickle, {.conversationId = "other", .type = "direct"}));
    EXPECT_FALSE(canRecall(tickle, direct, 121));
    tickle.mentions = {{"me"}};
    EXPECT_FALSE(canRecall(tickle, direct));
    tickle.mentions = {{"bot"}};
    tickle.content.tickle = Tickle{.targetDisplayName = "Bot", .targetIsVyn = true};
    EXPECT_FALSE(canRecall(tickle, direct));
}

TEST(ChatMessageTest, CallLines) {
    struct Case {
        const char* data;
        const char* outgoing;
        const char* incoming;
    };
    const std::vector<Case> cases = {
        {R"("call_type": "video", "outcome": "missed")", "No answer", "Missed video call"},
        {R"("outcome": "missed")", "No answer", "Missed voice call"},
        {R"("outcome": "declined")", "Call declined", "You declined"},
        {R"("outcome": "answered", "duration_seconds": 65)", "Call duration 01:05", "Call duration 01:05"},
        {R"("outcome": "answered", "duration_seconds": 3599)", "Call duration 59:59", "Call duration 59:59"},
        {R"("outcome": "answered", "duration_seconds": 3600)", "Call duration 01:00:00",
         "Call duration 01:00:00"},
        {R"("outcome": "answered")", "Voice call", "Voice call"},
        {R"("outcome": "answered", "call_type": "video", "duration_seconds": -1)", "Video call",
         "Video call"},
    };
    auto message = ownText();
    for (const auto& [data, outgoing, incoming] : cases) {
        const auto json = QStringLiteral(
            R"({"content_type": "activity", "event_type": "people_call_ended", "data": {%1}})");
        message.content = decodeJson<Content>(json.arg(data).toUtf8(), Keys::snakeCase);
        EXPECT_EQ(message.callLine("me")->label, outgoing);
        EXPECT_EQ(message.callLine("you")->label, incoming);
    }
    message.content.activityText = "They talked";
    EXPECT_EQ(message.callLine("me"), (ChatMessage::CallLine{true, true, "They talked"}));
    EXPECT_EQ(ownText().callLine("me"), std::nullopt);
}

TEST(ChatMessageTest, ArtifactsAndReactions) {
    EXPECT_EQ(artifacts(sample("text-with-artifacts")).front().title, "Budget");
    EXPECT_EQ(artifacts(sample("artifact-action")).front().title, "View artifact");
    auto deleted = sample("text-with-artifacts");
    deleted.deletedAt = "2026-03-01T09:00:00Z";
    EXPECT_TRUE(artifacts(deleted).empty());

    auto message = ownText();
    EXPECT_FALSE(message.hasReaction("é", "me"));
    message.reactions = {{"e\u0301", {"me"}}, {"❤\uFE0F", {"me"}}};
    EXPECT_TRUE(message.hasReaction("\u00E9", "me"));
    EXPECT_FALSE(message.hasReaction("\u00E9", "you"));
    EXPECT_FALSE(message.hasReaction("❤", "me"));
}

TEST(ChatMessageTest, ShowsOnlyTheMostFrequentReactions) {
    ChatMessage::Reactions reactions;
    for (char32_t emoji = 0x1F400; emoji < 0x1F500; ++emoji)
        reactions[QString::fromUcs4(&emoji, 1)] = {"a"};
    reactions["🧡"] = {"a", "b"};
    const auto groups = MessageReaction::groups(reactions);
    EXPECT_EQ(groups.size(), 50);
    EXPECT_EQ(std::ranges::count(groups, "🧡", &MessageReaction::emoji), 1);
}
