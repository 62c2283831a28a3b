#include "SignedInUser.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QGuiApplication>

namespace {

class HelpAndFeedbackTest : protected SignedInUser, public ViewTest {
protected:
    HelpAndFeedbackTest() {
        auto* const page = show("Item { id: page; property AppStateViewModel model; width: 600; height: 500\n"
                                "function begin() { help.open() }\n"
                                "HelpAndFeedback { id: help; model: page.model } }",
                                {{"model", QVariant::fromValue(&app)}});
        QMetaObject::invokeMethod(page, "begin");
    }
    ~HelpAndFeedbackTest() override { show("Item {}"); }
};

} // namespace

TEST_F(HelpAndFeedbackTest, KeepsTheTextIfSendingFails) {
    EXPECT_FALSE(named("Send")->isEnabled());
    click(named("Feature request"));
    click(named("What would you like to see?"));
    type("More colours");
    service.server.fault("POST", "/api/v1/settings/feedback",
                         {.kind = ::service::Fault::refused, .status = 503, .times = 1});
    press(Qt::Key_Return, Qt::ControlModifier);
    EVENTUALLY(named("Delivery unconfirmed. Check before sending again."));
    // Several clicks can arrive at once if the program was busy.
    for (int clicks = 0; clicks < 2; ++clicks)
        QMetaObject::invokeMethod(named("Send"), "clicked");
    EVENTUALLY(named("Feedback sent"));
    EXPECT_EQ(service.server.requests("POST", "/api/v1/settings/feedback").size(), 2u);
    EXPECT_FALSE(named("Cancel"));
    press(Qt::Key_Return);
    EVENTUALLY(!named("Feedback sent"));
}

TEST_F(HelpAndFeedbackTest, LimitsTheLengthOfTheText) {
    // A letter and its combining accent count as one character.
    QGuiApplication::clipboard()->setText(QStringLiteral("e\u0301").repeated(2000) + 'a');
    click(named("Your feedback"));
    press(Qt::Key_V, Qt::ControlModifier);
    EVENTUALLY(named("Use up to 2,000 characters."));
    EXPECT_FALSE(named("Send")->isEnabled());
    press(Qt::Key_Backspace);
    EVENTUALLY(named("Send")->isEnabled());
}
