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
