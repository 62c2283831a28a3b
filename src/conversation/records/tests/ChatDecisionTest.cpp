#include "ChatDecision.h"

#include "APIRequest.h"
#include "Clock.h"
#include "DecisionReply.h"
#include "NetworkError.h"

#include <gtest/gtest.h>

TEST(ChatDecisionTest, Result) {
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

TEST(ChatDecisionTest, EscapesInvisibleCharacters) {
    const std::pair<QString, const char*> cases[] = {
        {"Line\n\tnext, Zoë 👩‍💻", "Line\n\tnext, Zoë 👩‍💻"},
        // Newer than the Unicode tables of Qt 6.4.
        {"🩷", "🩷"},
        {QString("invoice") + QChar(0x202e) + "fdp.exe", "invoice\\u202efdp.exe"},
        {QString::fromStdU32String(U"a\U000e0001"), "a\\U000e0001"},
        {QString(QChar(0x3164)), "\\u3164"},
        {{}, ""},
    };
    for (const auto& [text, shown] : cases)
        EXPECT_EQ(ChatDecision::visible(text), shown);
}

TEST(ChatDecisionTest, ShowsEachDetailOnce) {
    ChatDecision decision{.kind = "approval",
                          .question = "May I?",
                          .title = "Read your mail",
                          .details = "For the invoice",
                          .target = "Mail",
                          .balance = "20 EUR",
                          .currency = "EUR",
                          .access = ChatDecision::Access{.dataLabel = "Mail",
                                                         .reason = "Read your mail",
                                                         .duration = "For a day",
                                                         .allowedAbilities = QStringList{"read", "search"},
                                                         .deniedAbilities = QStringList{"delete"}}};
    EXPECT_EQ(decision.information(),
              QStringList({"May I?", "Mail", "EUR", "Balance 20 EUR", "For the invoice", "Can read, search",
                           "Cannot delete", "For a day"}));
    // "approve_always" has no duration.
    EXPECT_FALSE(decision.information("approve_always").contains("For a day"));
    decision.answer = ChatDecision::Answer{.optionId = "approve_always"};
    EXPECT_FALSE(decision.information().contains("For a day"));
    decision.integrationGrant = ConnectorGrant{"gmail"};
    EXPECT_TRUE(decision.information().contains("Allowed · read, search"));
    decision.integrationGrant = ConnectorGrant{"gmail_byok"};
    EXPECT_TRUE(decision.information().contains("Can read, search"));
}

namespace {

ChatDecision approval() {
    return {.creatorUserId = "nora",
            .kind = "approval",
            .question = "Shall I?",
            .options = {{"approve", "Yes"}, {"later", "Later"}, {"decline", "No"}},
            .status = "pending"};
}

ChatDecision question() {
    return {.creatorUserId = "nora",
            .askId = "m",
            .version = 1,
            .question = "Which?",
            .options = {{"a", "One"}, {"b", "Two"}},
            .status = "pending"};
}

} // namespace

TEST(ChatDecisionTest, OnlyTheAskedUserCanAnswerAndOnlyInTime) {
    ManualClock clock;
    const auto now = QDateTime::fromString("2027-03-01T12:00:00Z", Qt::ISODate);
    using Change = void (*)(ChatDecision&);
    const std::pair<const char*, Change> cases[] = {
        {"another user", [](auto& ask) { ask.creatorUserId = "omar"; }},
        {"nobody", [](auto& ask) { ask.creatorUserId.reset(); }},
        {"decided", [](auto& ask) { ask.status = "cancelled"; }},
        {"only a state", [](auto& ask) { ask.statusOnly = true; }},
        {"the same option twice", [](auto& ask) { ask.options.push_back(ask.options.front()); }},
        {"too late", [](auto& ask) { ask.expiresAt = "2027-03-01T12:00:00Z"; }},
        {"invalid date", [](auto& ask) { ask.expiresAt = "soon"; }},
        {"another kind", [](auto& ask) { ask.kind = "poll"; }},
    };
    for (auto ask : {approval(), question()}) {
        EXPECT_TRUE(ask.canAnswer("nora", "m", now));
        ask.expiresAt = "2027-03-01T12:00:00.001Z";
        EXPECT_TRUE(ask.canAnswer("nora", "m", now));
        for (const auto& [name, change] : cases) {
            auto changed = ask;
            change(changed);
            EXPECT_FALSE(changed.canAnswer("nora", "m", now)) << name;
        }
    }
    EXPECT_FALSE(question().canAnswer("nora", "another message", now));
    auto contact = approval();
    contact.contactAction = ChatDecision::Contact{"block"};
    EXPECT_FALSE(contact.canAnswer("nora", "m", now));
}

TEST(ChatDecisionTest, SendsOnlyValidReplies) {
    const auto body = [](const ChatDecision& ask, const DecisionReply& reply) {
        try {
            return QString::fromUtf8(*ask.request(reply, "m", "nora").body);
        } catch (const NetworkError& refusal) {
            EXPECT_EQ(refusal.kind, NetworkError::Kind::invalidResponse);
            return QString();
        }
    };
    auto several = question();
    several.multiple = true;
    const std::tuple<ChatDecision, DecisionReply, const char*> cases[] = {
        {approval(), {.choice = "approve"}, R"({"option_id":"approve"})"},
        {approval(), {.choice = "later"}, ""},
        {approval(), {.text = "Yes"}, ""},
        {question(), {.choice = "a"}, ""},
        {question(), {.selected = QStringList{"b"}}, R"({"option_ids":["b"],"version":1})"},
        {question(), {.selected = QStringList{"b", "a"}}, ""},
        {question(), {.selected = QStringList{"c"}}, ""},
        {several, {.selected = QStringList{"b", "a"}}, R"({"option_ids":["a","b"],"version":1})"},
        {several, {.selected = QStringList()}, ""},
        {question(), {.text = " Both "}, R"({"text":" Both ","version":1})"},
        {question(), {.text = " \n"}, ""},
        {question(), {.text = QString(10'001, 'x')}, ""},
    };
    for (const auto& [ask, reply, expected] : cases)
        EXPECT_EQ(body(ask, reply), expected);
    EXPECT_FALSE(body(question(), {.text = QString::fromUtf8("🚆").repeated(10'000)}).isEmpty());
}

TEST(ChatDecisionTest, AsksForConfirmationBeforeAnApproval) {
    auto ask = approval();
    ask.access = ChatDecision::Access{.duration = "For a day"};
    EXPECT_EQ(ask.confirmation({"approve", QString("Yes") + QChar(0x202e)}),
              "Shall I?\nYes\\u202e\nFor a day");
    EXPECT_EQ(ask.confirmation({"approve_always", "Always"}), "Shall I?\nAlways") << "it has no end";
    ask.contactAction = ChatDecision::Contact{"send"};
    EXPECT_TRUE(ask.confirmation({"approve_always", "Always"})
                    .contains("send, accept and decline contact requests with anyone"));
}
