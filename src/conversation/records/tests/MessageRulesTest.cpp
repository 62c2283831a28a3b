#include "MessageRules.h"

#include "ChatDecision.h"
#include "ChatMessage.h"
#include "MessageSticker.h"

#include <gtest/gtest.h>

namespace {

using Part = MessagePart;

const auto photoAddress = QStringLiteral("https://content.example.com/p.jpg");

ChatMessage message(MessageContent content) {
    return {.messageId = "m",
            .conversationId = "c",
            .author = {.user = {.id = "me"}, .role = "user"},
            .content = std::move(content)};
}

ChatMessage text(const QString& text = "Hello") {
    return message({.contentType = "text", .text = text});
}

ChatMessage file(Part part, std::optional<QString> text = {}) {
    return message({.contentType = "text", .text = std::move(text), .parts = {std::move(part)}});
}

template <class Change>
ChatMessage changed(ChatMessage message, Change change) {
    change(message);
    return message;
}

} // namespace

TEST(MessageRulesTest, AllowsActionsByContent) {
    struct Case {
        const char* name;
        ChatMessage message;
        bool selectable, forwards, saves;
    };
    const Part photo{.type = "image", .url = photoAddress};
    const Part old{.type = "file", .url = photoAddress, .expiresAt = "2020-01-01T00:00:00Z"};
    const auto artifact = Part{.type = "artifact", .artifactId = QUuid::createUuid(), .title = "Budget"};
    const std::vector<Case> cases = {
        {"text", text(), true, true, true},
        {"no kind", message({.text = "Hello"}), true, true, true},
        {"blank text", text("  \n"), true, false, true},
        {"deleted", changed(text(), [](auto& one) { one.deletedAt = "2026-03-01T09:00:00Z"; }), false, false,
         false},
        {"tool", changed(text(), [](auto& one) { one.author.role = "tool"; }), false, false, false},
        {"recalled", message({.contentType = "recalled", .text = "Hello"}), false, false, false},
        {"empty", message({.contentType = "text"}), false, false, false},
        {"activity", message({.contentType = "activity", .text = "Ada joined"}), false, false, false},
        {"nudge", message({.contentType = "tickle", .text = "Nudge"}), false, false, false},
        {"ask", message({.contentType = "agent_ask", .text = "May I?"}), false, false, false},
        {"answer", message({.contentType = "agent_ask_answer", .optionId = "decline", .outcome = "answered"}),
         false, false, false},
        {"question",
         message({.contentType = "text", .text = "Why?", .decision = ChatDecision{.question = "Why?"}}),
         false, false, false},
        {"photo", file(photo), true, true, true},
        {"insecure photo", file({.type = "image", .url = "http://content.example.com/p.jpg"}), true, false,
         true},
        {"photo without address", file({.type = "image"}, "Look"), true, false, true},
        {"unavailable photo", file({.type = "image", .url = photoAddress, .status = "unavailable"}), true,
         false, true},
        {"voice", file({.type = "voice", .url = photoAddress}), true, false, true},
        {"expired", file(old), true, false, true},
        {"expired with text", file(old, "Look"), true, true, true},
        {"expired voice with text", file({.type = "voice", .status = "expired"}, "Listen"), true, true, true},
        {"unreadable end", file({.type = "file", .url = photoAddress, .expiresAt = "soon"}), true, true,
         true},
        {"artifact", file(artifact), true, false, true},
        {"sticker", file({.type = "image", .url = photoAddress, .stickerId = QUuid::createUuid()}), true,
         true, false},
        {"place",
         changed(text(),
                 [](auto& one) {
                     one.metadata = fromJson<MessageMetadata>(
                         QJsonObject{{"live_location", QJsonObject{{"share_id", "s"}}}}, Keys::snakeCase);
                 }),
         true, false, false},
    };
    for (const auto& [name, one, selects, forwards, saves] : cases) {
        EXPECT_EQ(selectable(one), selects) << name;
        EXPECT_EQ(canForward(one), forwards) << name;
        EXPECT_EQ(canSaveLocally(one), saves) << name;
    }
}
