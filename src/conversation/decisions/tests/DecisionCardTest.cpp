#include "DecisionModel.h"
#include "DecisionTarget.h"
#include "DecisionTestChat.h"
#include "ViewTest.h"

#include <QAccessible>

using namespace Qt::StringLiterals;

namespace {

/// The card of a decision in a chat, with the pages that it opens.
struct DecisionCardTest : DecisionTestChat, ViewTest {
    void showCard(const QJsonObject& content) {
        message = ask(content);
        shown = show(uR"(
            Item {
                property alias target: card.target
                width: 600; height: 700
                Component.onCompleted: Theme.reducedMotion = true
                DecisionPages { id: pages }
                DecisionCard {
                    id: card
                    objectName: "card"
                    width: 360
                    height: implicitHeight
                    onPageWanted: option => pages.open(target, option)
                }
            })"_s,
                     {{u"target"_s, target()}});
    }
    QVariant target() {
        return QVariant::fromValue(
            DecisionTarget(*conversation->history.loadedMessage((*message)->messageId), *conversation));
    }
    /// Passes the current decision to the card, like the list of messages does.
    void update() { shown->setProperty("target", target()); }
    const ChatDecision& decision() { return DecisionTestChat::decision(*message); }
    void press(const QString& button) {
        EVENTUALLY(named(button));
        click(named(button));
    }

    /// Approves while the service has this fault. Whether the answer was saved isn't known until the person
    /// checks it.
    void allowAndCheck(const service::Fault& fault) {
        showCard(approval());
        nora.service.server.fault("POST", answerRoute, fault);
        nora.service.server.fault("GET", askRoute, {.kind = service::Fault::refused, .status = 503});
        press(u"Allow"_s);
        EVENTUALLY(named("Confirm your decision"));
        ViewTest::press(Qt::Key_Return);
        EVENTUALLY(named("The answer hasn’t been confirmed yet."));
        nora.service.server.removeFault("GET", askRoute);
        press(u"Check saved answer"_s);
    }

    std::optional<SharedMessage> message;
    QQuickItem* shown = nullptr;
};

} // namespace

TEST_F(DecisionCardTest, AQuestionIsAnsweredByAnOptionOrAText) {
    showCard(question());
    EXPECT_TRUE(named("Which train?"));
    EXPECT_FALSE(named("Choose one or more"));
    EXPECT_FALSE(named("Reply")->isEnabled());
    press(u"The early one"_s);
    press(u"The late one"_s);
    EXPECT_FALSE(named("The early one")->property("checked").toBool());
    EXPECT_EQ(QAccessible::queryAccessibleInterface(named("The early one"))->role(),
              QAccessible::RadioButton);
    EXPECT_TRUE(named("Reply")->isEnabled());

    click(named("Write a reply"));
    type("Neither");
    EXPECT_FALSE(named("The late one")->property("checked").toBool());
    press(u"The late one"_s);
    EXPECT_EQ(named("Write a reply")->property("text"), "");
    press(u"Reply"_s);
    EVENTUALLY(decision().result());
    EXPECT_EQ(decision().result(), "The late one");
    const auto before = find("card")->height();
    update();
    EXPECT_FALSE(named("Reply"));
    EXPECT_LT(find("card")->height(), before);
}

TEST_F(DecisionCardTest, SeveralOptionsCanBeSelectedByKeyboard) {
    showCard(question(true));
    named("The early one")->forceActiveFocus(Qt::TabFocusReason);
    ViewTest::press(Qt::Key_Space);
    EXPECT_EQ(focusName(), "The early one");
    ViewTest::press(Qt::Key_Tab);
    ViewTest::press(Qt::Key_Space);
    for (const auto* option : {"The early one", "The late one"})
        EXPECT_TRUE(named(option)->property("checked").toBool()) << option;
}

TEST_F(DecisionCardTest, AQuestionToAnotherPersonOnlyShowsItsOptions) {
    auto content = question();
    auto asked = content["owner_question"].toObject();
    asked["creator_user_id"] = nora.service.id("omar");
    content["owner_question"] = asked;
    showCard(content);
    EXPECT_TRUE(named("The early one"));
    EXPECT_FALSE(named("Reply"));
    // Deleting the card must not cause errors.
    show("Item {}");
}

TEST_F(DecisionCardTest, KeepsTheUnsentReplyToEachQuestion) {
    showCard(question());
    click(named("Write a reply"));
    type("Neither");
    const auto first = message;
    // The same card is reused for another question, and then for the first one again.
    message = ask(question());
    update();
    EXPECT_EQ(named("Write a reply")->property("text"), "");
    message = first;
    update();
    EXPECT_EQ(named("Write a reply")->property("text"), "Neither");
}

TEST_F(DecisionCardTest, AnApprovalHasToBeConfirmed) {
    showCard(approval());
    EXPECT_TRUE(named("98.00 EUR"));
    press(u"Allow"_s);
    EVENTUALLY(named("Confirm your decision"));
    EXPECT_TRUE(named(QRegularExpression("^98\\.00 EUR\nBook two seats\\?\nAllow\nThey are held")));
    EXPECT_TRUE(answers().empty());
    press(u"Cancel"_s);
    EVENTUALLY(!named("Confirm your decision"));
    press(u"Decline"_s);
    EVENTUALLY(named("Confirm your decision"));
    ViewTest::press(Qt::Key_Return);
    EVENTUALLY(decision().result());
    EXPECT_EQ(decision().result(), "Declined");
}

TEST_F(DecisionCardTest, ExpiresWhileItIsVisible) {
    ManualClock clock;
    clock.setDateTime(QDateTime::currentDateTimeUtc());
    auto content = approval();
    content["expires_at"] = Clock::date().addSecs(300).toString(Qt::ISODateWithMs);
    showCard(content);
    EXPECT_TRUE(named("Allow"));
    clock.advance(299s);
    press(u"Allow"_s);
    EVENTUALLY(named("Confirm your decision"));
    clock.advance(2s);
    EVENTUALLY(named("Expired"));
    EVENTUALLY(!named("Confirm your decision"));
    EXPECT_FALSE(named("Allow"));
}

TEST_F(DecisionCardTest, ChecksWhetherAnUnconfirmedAnswerWasSaved) {
    allowAndCheck({.kind = service::Fault::truncated});
    EVENTUALLY(decision().result());
    EXPECT_EQ(answers().size(), 1);
}

TEST_F(DecisionCardTest, ReportsThatNoAnswerWasSaved) {
    allowAndCheck({.kind = service::Fault::refused, .status = 503});
    EVENTUALLY(named("No answer was saved. You can try again."));
    EXPECT_TRUE(named("Allow"));
}

TEST_F(DecisionCardTest, AReviewDoesNotShowTheErrorOfAnother) {
    message = ask(approval());
    nora.service.server.fault("POST", answerRoute, {.kind = service::Fault::refused, .status = 503});
    DecisionModel first, second;
    for (auto* model : {&first, &second})
        model->target = target().value<DecisionTarget>();
    first.approve("approve");
    EVENTUALLY(!first.waiting && !first.problem.value().isEmpty());
    EXPECT_EQ(second.error.value(), first.problem.value());
    EXPECT_EQ(second.problem.value(), "");
}

TEST_F(DecisionCardTest, AConnectorForMailIsReviewedFirst) {
    auto content = approval();
    content["protected_action"] = QJsonObject{{"action", "gmail.send"}};
    content["details"] = R"({"to": "oskar@example.com", "subject": "The shelves", "body": "Dear Oskar"})";
    content["integration_grant"] = QJsonObject{{"provider", "gmail"}};
    content["access"] = QJsonObject{{"reason", "To write to Oskar"}};
    showCard(content);
    EXPECT_TRUE(named("To write to Oskar"));
    EXPECT_FALSE(named("Dear Oskar"));
}

TEST_F(DecisionCardTest, AMailIsReviewedBeforeItIsSent) {
    auto content = approval();
    content["protected_action"] = QJsonObject{{"action", "gmail.send"}, {"run_on_approval", true}};
    content["details"] = R"({"to": "oskar@example.com", "bcc": "omar@example.com", "subject": "The shelves",
"body": "Dear Oskar,\n\nhere they are.\n\nElis", "attachments": [{"filename": "shelves.pdf"}]})";
    showCard(content);
    EXPECT_TRUE(named("The shelves"));
    EXPECT_FALSE(named("Allow"));
    press(u"Review"_s);
    EVENTUALLY(named("Bcc: omar@example.com"));
    EXPECT_TRUE(named("shelves.pdf"));
    press(u"Send"_s);
    EVENTUALLY(decision().result());
    EXPECT_EQ(decision().result(), "Sent");
    // The review closes.
    EVENTUALLY(!named("Bcc: omar@example.com"));
}
