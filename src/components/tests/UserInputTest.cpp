#include "UserInput.h"

#include "ViewTest.h"

#include <QInputMethodEvent>

class UserInputTest : public ViewTest {};

TEST_F(UserInputTest, IgnoresKeysUntilTabIsPressed) {
    auto* const field = show("TextField { width: 400; height: 40 }");
    field->forceActiveFocus();
    const auto write = [&] {
        type("Dear all, ");
        QInputMethodEvent composed;
        composed.setCommitString("你好");
        QCoreApplication::sendEvent(field, &composed);
    };
    UserInput::shared().ignoreKeyPresses();
    write();
    EXPECT_EQ(field->property("text"), "");
    press(Qt::Key_Tab);
    field->forceActiveFocus();
    write();
    EXPECT_EQ(field->property("text"), "Dear all, 你好");
}
