#include "ChatFeedback.h"

#include "AppFeedback.h"
#include "ChatFeedbackModel.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "NetworkError.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

using service::Fault;
using Ownership = ProblemReport::Ownership;
using Kind = ProblemReport::Kind;

namespace {

class ChatFeedbackTest : public testing::Test {
protected:
    std::shared_ptr<Conversation> open(const QString& id) { return loadedChat(nora.session(), id); }
    static std::optional<ChatFeedback> about(Conversation& chat, const QString& message) {
        return ChatFeedback::about(chat, &**chat.history.loadedMessage(message));
    }

    SignedInUser nora;
    const QString scout = nora.service.agent("scout", "nora").id;
};

} // namespace

TEST_F(ChatFeedbackTest, IsOnlyPossibleIfAnAgentIsInvolved) {
    const auto people = nora.service.direct("nora", "hana");
    const auto hello = nora.service.say(people, "hana", "Hello");
    const auto pair = open(people);
    EXPECT_FALSE(about(*pair, hello));
    EXPECT_FALSE(ChatFeedback::about(*pair, nullptr));

    const auto own = nora.service.direct("nora", "scout");
    const auto said = nora.service.say(own, "nora", QString(300, 'x'));
    const auto answer = nora.service.say(own, "scout", "**Done:**\n```yaml\npool: 20\n```");
    const auto chat = open(own);
    const auto whole = ChatFeedback::about(*chat, nullptr);
    ASSERT_TRUE(whole);
    EXPECT_TRUE(whole->isCurrent(*chat));
    EXPECT_TRUE(whole->has(scout));
    const auto mine = about(*chat, said);
    ASSERT_TRUE(mine);
    EXPECT_EQ(mine->preview.size(), 250);
    EXPECT_TRUE(mine->isCurrent(*chat, scout));
    EXPECT_FALSE(mine->isCurrent(*chat, "somebody"));
    EXPECT_TRUE(about(*chat, answer)->has(scout));
    EXPECT_EQ(about(*chat, answer)->preview, "Done: pool: 20");
    chat->history.remove(said);
    EXPECT_FALSE(mine->isCurrent(*chat));
}

TEST(ProblemReportTest, TheKindDependsOnTheOwnerOfTheAgent) {
    const QString own = "11111111-1B2C-4D3E-8F40-5A6B7C8D9E0A";
    const QString agent = "22222222-1B2C-4D3E-8F40-5A6B7C8D9E0A";
    const Ownership agents{{{agent.toLower(), own.toLower()}, {"33333333-1B2C-4D3E-8F40-5A6B7C8D9E0A", {}}}};
    EXPECT_EQ(agents.kind(agent, own), Kind::problem);
    EXPECT_EQ(agents.kind("33333333-1B2C-4D3E-8F40-5A6B7C8D9E0A", own), std::nullopt);
    EXPECT_EQ(agents.kind(own, own), Kind::safety);
    EXPECT_EQ(agents.kind("x", own), std::nullopt);
}

TEST(ProblemReportTest, HasToMatchItsTarget) {
    ChatFeedback target{.chat = "c", .message = "m/1", .recipients = {{"a", "Scout"}}};
    const auto isValid = [&](const ProblemReport& report) {
        try {
            report.request(target);
            return true;
        } catch (const NetworkError&) {
            return false;
        }
    };
    const ProblemReport report{.recipient = "a", .kind = Kind::problem, .reason = "too_slow"};
    EXPECT_TRUE(isValid(report));
    EXPECT_FALSE(isValid({.recipient = "b", .kind = Kind::problem, .reason = "too_slow"}));
    EXPECT_FALSE(isValid({.recipient = "a", .kind = Kind::safety, .reason = "too_slow"}));
    const auto long_ = [&](int size) {
        return ProblemReport{"a", Kind::safety, "other", QString(size, ' ')};
    };
    EXPECT_TRUE(isValid(long_(2000)));
    EXPECT_FALSE(isValid(long_(2001)));
    EXPECT_FALSE(parseJson(*long_(2).request(target).body).toObject().contains("note"));
    target.message.reset();
    EXPECT_FALSE(isValid(report));

    EXPECT_THROW((AppFeedback{.text = " \n"}.request()), NetworkError);
    const auto whole = AppFeedback{.text = "Hi", .chat = "c"}.request();
    EXPECT_EQ(whole.headers->at("X-Vyn-Source-Conversation"), "c");
    const auto single = AppFeedback{.text = " Hi ", .chat = "c", .message = "m"}.request();
    EXPECT_FALSE(single.headers->contains("X-Vyn-Source-Conversation"));
    const auto body = parseJson(*single.body).toObject();
    EXPECT_EQ(body["message_id"], "m");
    EXPECT_EQ(body["message"], "Hi");
}

TEST_F(ChatFeedbackTest, AReportNeedsAReasonAndKeepsItsTextAfterAFailure) {
    const auto own = nora.service.direct("nora", "scout");
    const auto answer = nora.service.say(own, "scout", "Done");
    const auto chat = open(own);
    ChatFeedbackModel form;
    form.conversation = chat.get();
    form.messageId = answer;
    form.componentComplete();
    EXPECT_EQ(form.preview.value(), "Done");
    EXPECT_FALSE(form.ready);
    form.reporting = true;
    EVENTUALLY(!form.loading);
    EXPECT_EQ(form.reportTitle.value(), "Report a Problem");
    EXPECT_TRUE(form.recipients.value().isEmpty());
    ASSERT_EQ(form.reasons.value().size(), 4);
    EXPECT_FALSE(form.ready);
    form.reason = 2;
    form.comment = "An hour";
    EXPECT_TRUE(form.ready);

    form.reporting = false;
    form.feedback = "Good";
    const QByteArray route = "/api/v1/settings/feedback";
    nora.service.server.fault("POST", route, {.kind = Fault::refused, .status = 503, .times = 1});
    form.send();
    EVENTUALLY(!form.sending.running && !form.sending.error.value().isEmpty());
    EXPECT_EQ(form.sending.error.value(), "Delivery unconfirmed. Check before sending again.");
    // Two clicks can arrive together after the program was busy.
    form.send();
    form.send();
    EVENTUALLY(form.sent);
    EXPECT_EQ(nora.service.server.requests("POST", route).size(), 2u);
}

TEST_F(ViewTest, SelectingAReportByKeyboardMovesTheFocusToTheReason) {
    SignedInUser nora;
    nora.service.agent("scout", "nora");
    const auto own = nora.service.direct("nora", "scout");
    const auto answer = nora.service.say(own, "scout", "Done");
    const auto chat = loadedChat(nora.session(), own);
    auto* const page = show(R"(
        Item {
            id: page
            required property Conversation conversation
            required property string message
            width: 600; height: 600
            function begin() { sheet.open(); }
            ChatFeedbackSheet { id: sheet; conversation: page.conversation; messageId: page.message }
        })",
                            {{"conversation", QVariant::fromValue(chat.get())}, {"message", answer}});
    QMetaObject::invokeMethod(page, "begin");
    EVENTUALLY(focusName() == "Your feedback");
    press(Qt::Key_Backtab, Qt::ShiftModifier);
    press(Qt::Key_Right);
    EVENTUALLY(named("Reason"));
    press(Qt::Key_Tab);
    EXPECT_EQ(focusName(), "Reason");
    show("Item {}");
}
