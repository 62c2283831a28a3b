#include "ChatDecision.h"

#include <gtest/gtest.h>

TEST(ChatDecisionTest, result) {
    using Answer = ChatDecision::Answer;
    using Action = ChatDecision::ProtectedAction;
    const auto result = [](const QString& status, std::optional<Answer> answer = {},
                           std::optional<Action> action = {}) {
        return ChatDecision{.protectedAction = std::move(action),
                            .options = {{"a", "One"}, {"b", "Two"}},
                            .status = status,
                            .answer = std::move(answer)}
            .result();
    };
    EXPECT_EQ(result("pending"), std::nullopt);
    EXPECT_EQ(result("cancelled"), "Cancelled");
    EXPECT_EQ(result("rejected"), "Unavailable");

    EXPECT_EQ(result("answered", Answer{.text = "Mine", .optionId = "a"}), "Mine");
    EXPECT_EQ(result("answered", Answer{.optionIds = QStringList{"b", "a"}}), "One, Two");
    EXPECT_EQ(result("answered", Answer{.optionIds = QStringList{"x"}, .label = "Old"}), "Old");
    EXPECT_EQ(result("answered", Answer{.optionId = "b"}), "Two");
    EXPECT_EQ(result("answered", Answer{}), "Answered");
    EXPECT_EQ(result("answered", Answer{.optionId = "decline", .label = "No"}), "Declined");
    EXPECT_EQ(result("answered", Answer{.optionId = "approve_always"}), "Always allowed");

    const Answer approved{.optionId = "approve"};
    EXPECT_EQ(result("answered", approved), "Allowed");
    EXPECT_EQ(result("answered", approved, Action{.action = "shell.run", .runOnApproval = true}), "Allowed");
    EXPECT_EQ(result("answered", approved, Action{.action = "gmail.send"}), "Allowed to send");
    EXPECT_EQ(result("answered", approved, Action{.action = "gmail.send", .runOnApproval = true}),
              "Not confirmed");
    EXPECT_EQ(result("answered", approved, Action{"gmail.reply", true, Action::Result{"not_sent"}}),
              "Couldn’t send");
}

TEST(ChatDecisionTest, ShowsWhatAReaderCouldNotSee) {
    const std::pair<QString, const char*> cases[] = {
        {"Line\n\tnext, Zoë 👩‍💻", "Line\n\tnext, Zoë 👩‍💻"},
        {QString("invoice") + QChar(0x202e) + "fdp.exe", "invoice\\u202efdp.exe"},
        {QString::fromStdU32String(U"a\U000e0001"), "a\\U000e0001"},
        {QString(QChar(0x3164)), "\\u3164"},
        {{}, ""},
    };
    for (const auto& [text, shown] : cases)
        EXPECT_EQ(ChatDecision::visible(text), shown);
}
