#include "PopupsTest.h"

#include <QTest>

using namespace Qt::StringLiterals;

using MenusTest = PopupsTest;

TEST_F(MenusTest, AMenuCanBeUsedByKeyboardOnly) {
    showOpener({R"(
        Menu {
            %1
            id: menu
            MenuItem { text: "Reply"; onTriggered: page.done = text }
            MenuItem { text: "Edit"; enabled: false }
            MenuSeparator {}
            MenuItem { text: "Remove"; onTriggered: page.done = text }
            Menu {
                title: "Remind me"
                MenuItem { text: "Today"; onTriggered: page.done = text }
                MenuItem { text: "Tomorrow"; onTriggered: page.done = text }
            }
        })",
                "menu.openUnder(opener)"});
    struct Step {
        Qt::Key key;
        const char* reached;
    };
    constexpr Step steps[] = {
        {Qt::Key_Return, ""},        {Qt::Key_Down, "Reply"},   {Qt::Key_Down, "Remove"},
        {Qt::Key_Up, "Reply"},       {Qt::Key_Up, "Remind me"}, {Qt::Key_Down, "Reply"},
        {Qt::Key_R, "Remove"},       {Qt::Key_R, "Remind me"},  {Qt::Key_Right, "Today"},
        {Qt::Key_Left, "Remind me"}, {Qt::Key_Right, "Today"},  {Qt::Key_Down, "Tomorrow"},
        {Qt::Key_Return, "Open"},
    };
    for (const auto& step : steps) {
        if (step.key == Qt::Key_R)
            type(u"r"_s);
        else
            press(step.key);
        EVENTUALLY(reached() == QString::fromLatin1(step.reached)) << reached().toStdString();
    }
    EXPECT_EQ(page->property("done"), u"Tomorrow"_s);

    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Up);
    press(Qt::Key_Right);
    EVENTUALLY(reached() == u"Today"_s);
    press(Qt::Key_Escape);
    press(Qt::Key_Escape);
    EVENTUALLY(reached() == u"Open"_s);
}

TEST_F(MenusTest, TypingSelectsAMenuRowEvenIfTheMouseIsOverAnother) {
    struct Case {
        const char* typed;
        const char* done;
    };
    for (const auto& [typed, done] :
         {Case{"view r", "View replies"}, Case{"view p", "View profile"}, Case{"viewer", ""}}) {
        showOpener({R"(
            Menu {
                %1
                id: menu
                MenuItem { text: "View profile"; onTriggered: page.done = text }
                MenuItem { text: "View replies"; onTriggered: page.done = text }
                MenuItem { text: "Delete"; onTriggered: page.done = text }
            })",
                    "menu.openUnder(opener)"});
        QTest::mouseMove(&window, {60, 120});
        press(Qt::Key_Return);
        EVENTUALLY(isOpen());
        type(QString::fromLatin1(typed).left(1));
        picture(); // now Qt notices that the mouse is over the last row
        for (const QChar letter : QString::fromLatin1(typed + 1)) {
            if (letter == u' ')
                press(Qt::Key_Space);
            else
                type(letter);
        }
        press(Qt::Key_Return);
        EXPECT_EQ(page->property("done"), QString::fromLatin1(done)) << typed;
        press(Qt::Key_Escape);
        EVENTUALLY(!isOpen());
    }
}

TEST_F(MenusTest, KeysSkipRemovedRowsOfAMenu) {
    show(uR"(
        Item {
            width: 200; height: 200
            Button { id: more; text: "More"; onClicked: menu.openUnder(more) }
            Menu {
                id: menu
                MenuItem { text: "Copy" }
                MenuItem { text: "Hide"; offered: false }
                MenuItem { text: "Leave" }
            }
        })"_s);
    click(named(u"More"_s));
    EVENTUALLY(named(u"Leave"_s));
    for (const auto& [key, row] : {std::pair{Qt::Key_Down, u"Copy"_s},
                                   {Qt::Key_Down, u"Leave"_s},
                                   {Qt::Key_Up, u"Copy"_s},
                                   {Qt::Key_End, u"Leave"_s},
                                   {Qt::Key_Home, u"Copy"_s}}) {
        press(key);
        EXPECT_EQ(focusName(), row);
    }
}
