#include "UserInput.h"

#include "ViewTest.h"

#include <QInputMethodEvent>

class UserInputTest : public ViewTest {};

TEST_F(UserInputTest, IgnoresKeysUntilTabOrAShortcutIsPressed) {
    show(R"(
        Item {
            width: 400; height: 40
            TextField { objectName: "field"; anchors.fill: parent }
            Shortcut { sequence: "Ctrl+K" }
        })");
    auto* const field = find("field");
    field->forceActiveFocus();
    const auto write = [&] {
        type("Dear all, ");
        QInputMethodEvent composed;
        composed.setCommitString("你好");
        QCoreApplication::sendEvent(field, &composed);
    };
    for (const auto& [key, modifiers] :
         {std::pair(Qt::Key_Tab, Qt::NoModifier), {Qt::Key_K, Qt::ControlModifier}}) {
        UserInput::shared().ignoreKeyPresses();
        write();
        EXPECT_EQ(field->property("text"), "");
        press(key, modifiers);
        field->forceActiveFocus();
        write();
        EXPECT_EQ(field->property("text"), "Dear all, 你好");
        field->setProperty("text", "");
    }
}
