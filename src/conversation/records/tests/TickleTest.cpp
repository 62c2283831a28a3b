#include "ChatMessage.h"

#include "Tickle.h"

#include <gtest/gtest.h>

TEST(TickleTest, DescribesTheNudgeToEachReader) {
    ChatMessage message{.author = {.user = {.id = "maya", .displayName = "Maya"}, .role = "user"},
                        .content = {.contentType = "tickle"},
                        .mentions = std::vector{ChatMessage::Mention{"omar"}}};
    const std::tuple<const char*, std::optional<QString>, const char*> cases[] = {
        {"maya", {}, "You tickled Omar"},  {"maya", "left ear", "You tickled Omar's left ear"},
        {"omar", "", "Maya tickled you"},  {"omar", "left ear", "Maya tickled your left ear"},
        {"hana", {}, "Maya tickled Omar"}, {"hana", "left ear", "Maya tickled Omar's left ear"},
    };
    for (const auto& [reader, text, line] : cases) {
        message.content.tickle = Tickle{u"\u202EOmar"_qs, false, text};
        EXPECT_EQ(tickleLine(message, reader), line);
    }
    // With several recipients, the text of the service is shown.
    message.mentions->push_back({"hana"});
    message.content.activityText = "Somebody tickled somebody";
    EXPECT_EQ(tickleLine(message, "omar"), "Somebody tickled somebody");
}
