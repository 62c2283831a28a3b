#include "ChatAlertChanges.h"

#include <gtest/gtest.h>

namespace {

Chat chat(const std::function<void(Chat&)>& change = [](Chat&) {}) {
    Chat row{.conversationId = "a",
             .type = "direct",
             .lastMessageAt = "2026-05-01T10:00:00.5Z",
             .lastMessageId = "2",
             .lastMessageSenderRole = "user",
             .lastMessageSenderId = "hana",
             .unreadCount = 1};
    change(row);
    return row;
}

const Chat before = chat([](Chat& row) {
    row.lastMessageId = "1";
    row.lastMessageAt = "2026-05-01T10:00:00Z";
});
const Chat readBefore = chat([](Chat& row) {
    row.lastMessageId = "1";
    row.unreadCount = 0;
});
const Chat other = chat([](Chat& row) {
    row.conversationId = "b";
    row.lastMessageId = "3";
});
const Chat beforeOther = chat([](Chat& row) { row.lastMessageAt = "2026-05-01T09:00:00Z"; });
const Inbox::Loaded usual{.previous = {before}};

struct Case {
    const char* name;
    Chat now;
    Inbox::Loaded change = usual;
    bool clears = false;
    bool announces = false;
    QString viewing = {};
};

} // namespace

TEST(ChatAlertChanges, ShowNewMessagesAndRemoveOldOnes) {
    const auto with = [](auto field, auto value) { return chat([&](Chat& row) { row.*field = value; }); };
    const std::vector<Case> cases{
        {.name = "a new message", .now = chat(), .announces = true},
        {.name = "a new chat", .now = chat(), .change = {}, .announces = true},
        {.name = "a new chat among others", .now = chat(), .change = {{other}}, .announces = true},
        {.name = "an old chat that has moved up", .now = beforeOther, .change = {{other}}},
        {.name = "nothing new", .now = before},
        {.name = "the first load", .now = chat(), .change = {{before}, true}, .clears = true},
        {.name = "an older page", .now = chat(), .change = {.paging = true}},
        {.name = "a new message while an older page loads",
         .now = chat(),
         .change = {.previous = {before}, .paging = true},
         .announces = true},
        {.name = "the chat that the user looks at", .now = chat(), .viewing = "a"},
        {.name = "read elsewhere", .now = with(&Chat::unreadCount, 0), .clears = true},
        {.name = "read before and now", .now = with(&Chat::unreadCount, 0), .change = {{readBefore}}},
        {.name = "muted in the meantime", .now = with(&Chat::muteNotifications, true), .clears = true},
        {.name = "recalled",
         .now = with(&Chat::lastMessagePreviewId, "chats_preview_recalled"),
         .clears = true},
        {.name = "a nudge", .now = with(&Chat::lastMessagePreviewId, "tickle")},
        {.name = "the user's own message", .now = with(&Chat::lastMessageSenderId, "nora")},
        {.name = "a system message", .now = with(&Chat::lastMessageSenderRole, "system")},
        {.name = "an agent's message",
         .now = with(&Chat::lastMessageSenderRole, "assistant"),
         .announces = true},
        {.name = "another kind of chat", .now = with(&Chat::purpose, "task"), .clears = true},
        // Times can't be compared as text: "10:00:00.5Z" would be before "10:00:00Z".
        {.name = "the last message was deleted",
         .now = with(&Chat::lastMessageAt, "2026-05-01T09:59:59Z"),
         .clears = true},
        {.name = "the same time in another time zone",
         .now = with(&Chat::lastMessageAt, "2026-05-01T12:00:00+02:00"),
         .announces = true},
    };
    for (const auto& test : cases) {
        const ChatAlertChanges changes({test.now}, test.change, {.account = "nora", .viewing = test.viewing});
        EXPECT_EQ(changes.clear.size(), test.clears ? 1 : 0) << test.name;
        EXPECT_EQ(changes.announce.size(), test.announces ? 1U : 0U) << test.name;
    }

    EXPECT_EQ(ChatAlertChanges({}, {.previous = {before}}, {}).clear, QStringList());
    EXPECT_EQ(ChatAlertChanges({}, {.previous = {before}, .complete = true}, {}).clear, QStringList("a"));
}
