#include "Awaiting.h"
#include "ViewTest.h"

#include <QAccessible>
#include <QClipboard>
#include <QGuiApplication>
#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

class DetailPagesTest : public ViewTest {
protected:
    /// Shows a panel, and a page that its first button opens.
    QQuickItem* showPanel() {
        QQuickItem* panel = show(uR"(
            DetailPush {
                id: panel
                width: 300; height: 400
                Component.onCompleted: Theme.reducedMotion = true
                Column {
                    Button { text: "Open"; onClicked: panel.page = members }
                    Button { text: "Other" }
                    DetailClose { onClicked: panel.objectName = "closed" }
                }
                Component {
                    id: members
                    DetailPage {
                        title: "Members"
                        onBack: panel.page = null
                        TextField { placeholderText: "Find" }
                    }
                }
            })"_s);
        named(u"Open"_s)->forceActiveFocus(Qt::TabFocusReason);
        return panel;
    }
};

TEST_F(DetailPagesTest, APageKeepsTheFocusUntilItCloses) {
    QQuickItem* panel = showPanel();
    press(Qt::Key_Return);
    ASSERT_NE(named(u"Members"_s), nullptr);
    EXPECT_EQ(named(u"Other"_s), nullptr) << "The panel below is neither visible nor accessible.";
    press(Qt::Key_Tab);
    EXPECT_EQ(focusName(), u"Back"_s);
    press(Qt::Key_Tab);
    EXPECT_EQ(focusName(), u"Find"_s);
    press(Qt::Key_Tab);
    EXPECT_EQ(focusName(), u"Back"_s);

    press(Qt::Key_Escape);
    EXPECT_EQ(named(u"Members"_s), nullptr);
    EXPECT_EQ(focusName(), u"Open"_s);
    EXPECT_TRUE(focused()->property("visualFocus").toBool());
    EXPECT_EQ(panel->objectName(), QString()) << "Escape closes one thing at a time.";
    press(Qt::Key_Escape);
    EXPECT_EQ(panel->objectName(), u"closed"_s);
}

TEST_F(DetailPagesTest, APageThatWasOpenedFromAMenuTakesTheFocus) {
    show(uR"(
        DetailPush {
            id: panel
            width: 300; height: 400
            Component.onCompleted: Theme.reducedMotion = true
            Button {
                id: more
                text: "More"
                onClicked: menu.openUnder(more)
                Menu { id: menu; MenuItem { text: "Members"; onTriggered: panel.page = members } }
            }
            Component { id: members; DetailPage { title: "All members"; onBack: panel.page = null } }
        })"_s);
    named(u"More"_s)->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Return);
    EVENTUALLY(named(u"Members"_s));
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == u"All members"_s);
    press(Qt::Key_Escape);
    EVENTUALLY(focusName() == u"More"_s);
}

TEST_F(DetailPagesTest, EscapePressesTheButtonThatAppearedLast) {
    QQuickItem* page = show(uR"(
        Column {
            id: page
            property string done
            property bool selects: false
            DetailClose { visible: page.done !== "s p "; onClicked: page.done += "p " }
            LinkButton {
                id: cancel
                visible: page.selects
                text: "Cancel"
                onClicked: { page.done += "s "; page.selects = false; }
                EscapeShortcut { button: cancel }
            }
        })"_s);
    page->setProperty("selects", true);
    press(Qt::Key_Escape);
    EXPECT_EQ(page->property("done"), u"s "_s);
    press(Qt::Key_Escape);
    EXPECT_EQ(page->property("done"), u"s p "_s);
}

TEST_F(DetailPagesTest, APageIsCreatedAgainEachTimeItOpens) {
    showPanel();
    press(Qt::Key_Return);
    click(named(u"Find"_s));
    type(u"Maya"_s);
    press(Qt::Key_Escape);
    press(Qt::Key_Return);
    EXPECT_EQ(named(u"Find"_s)->property("text"), QString());
}

TEST_F(DetailPagesTest, APageSlidesInWhileThePanelSlidesOut) {
    show(uR"(
        DetailPush {
            id: panel
            width: 300; height: 400
            Component.onCompleted: Theme.reducedMotion = false
            Button { text: "Open"; onClicked: panel.page = members }
            Component { id: members; DetailPage { title: "Members" } }
        })"_s);
    const auto* opener = named(u"Open"_s);
    click(named(u"Open"_s));
    EVENTUALLY(opener->mapToScene({}).x() < -10);
    EXPECT_TRUE(opener->isEnabled()) << "A disabled button would turn grey while it is visible.";
    EXPECT_GT(named(u"Back"_s)->mapToScene({}).x(), 14);
    EVENTUALLY(named(u"Back"_s)->mapToScene({}).x() == 14);
    EXPECT_FALSE(opener->isVisible());
    EXPECT_FALSE(opener->isEnabled());
}

TEST_F(DetailPagesTest, LinesAreOnlyDrawnBetweenVisibleRows) {
    show(uR"(
        DetailCard {
            width: 300
            DetailAction { text: "One" }
            DetailAction { objectName: "two"; text: "Two" }
            Repeater { model: 2; DetailAction { text: "Three" } }
        })"_s);
    const auto* card = named(u"One"_s)->parentItem()->parentItem();
    EXPECT_EQ(card->height(), 4 * 44 + 3);
    EXPECT_EQ(card->property("lower").toList().size(), 3);
    find(u"two"_s)->setVisible(false);
    EVENTUALLY(card->height() == 3 * 44 + 2);
    EXPECT_EQ(card->property("lower").toList().size(), 2);
}

TEST_F(DetailPagesTest, ASettingsRowNamesItsControlAndLimitsItsWidth) {
    show(uR"(
        SettingsGroup {
            width: 300
            title: "Chat theme"
            SettingsRow {
                objectName: "short"; title: "Show avatars"; detail: "In groups too."
                Switch { objectName: "switch" }
            }
            SettingsRow {
                objectName: "long"; title: "A title far too long for one line beside its control"
                Button { objectName: "button"; text: "A button of too many words" }
            }
        })"_s);
    const auto* spoken = QAccessible::queryAccessibleInterface(find(u"switch"_s));
    EXPECT_EQ(spoken->text(QAccessible::Name), u"Show avatars"_s);
    EXPECT_EQ(spoken->text(QAccessible::Description), u"In groups too."_s);
    EXPECT_EQ(find(u"short"_s)->height(), 17 + 4 + 15 + 26);
    EXPECT_EQ(find(u"switch"_s)->width(), 38);
    EXPECT_EQ(find(u"button"_s)->width(), 120);
    EXPECT_EQ(find(u"button"_s)->property("text"), u"A button of too many words"_s);
    EXPECT_GT(find(u"long"_s)->height(), 17 + 26);
    EXPECT_EQ(QAccessible::queryAccessibleInterface(named(u"Chat theme"_s))->role(), QAccessible::Heading);
}

TEST_F(DetailPagesTest, TheFocusedItemIsScrolledIntoView) {
    show(uR"(
        PageColumn {
            width: 300; height: 200
            Repeater {
                model: 20
                Button { required property int index; text: "Button " + index }
            }
        })"_s);
    for (int times = 0; times < 20; ++times) {
        press(Qt::Key_Tab);
        const qreal top = focused()->mapToScene({}).y();
        EXPECT_GE(top, 0) << focusName().toStdString();
        EXPECT_LE(top + focused()->height(), 200) << focusName().toStdString();
    }
    EXPECT_EQ(focusName(), u"Button 19"_s);
}

TEST_F(DetailPagesTest, APageScrollsIfItOnlyFitsWithoutItsHeader) {
    show(uR"(
        PageColumn {
            width: 300; height: 200; topMargin: 50; topPadding: 0; bottomPadding: 0; spacing: 0
            Button { height: 150; text: "First" }
            Button { height: 40; text: "Last" }
        })"_s);
    press(Qt::Key_Tab);
    EXPECT_EQ(named(u"First"_s)->mapToScene({}).y(), 50);
    press(Qt::Key_Tab);
    EXPECT_EQ(named(u"Last"_s)->mapToScene({}).y(), 160);
}

TEST_F(DetailPagesTest, ClickingALongTextDoesNotScrollIt) {
    auto* const page = show(uR"(
        PageColumn {
            width: 300; height: 200
            SelectableText { width: parent.width; text: "A line.\n".repeat(100) }
        })"_s);
    page->setProperty("contentY", 900);
    click(page);
    EXPECT_TRUE(focused()->property("readOnly").toBool());
    EXPECT_EQ(page->property("contentY"), 900);
}

TEST_F(DetailPagesTest, ShortcutsWorkInAReadOnlyText) {
    auto* const page = show(uR"(
        DetailPage {
            id: page
            property string done
            width: 300; height: 200
            onBack: done += "back"
            SelectableText { width: 200; text: "A line" }
            Shortcut { sequence: "Ctrl+F"; onActivated: page.done += "find " }
            Shortcut { sequence: "Ctrl+C"; onActivated: page.done += "copy " }
        })"_s);
    click(named(u"A line"_s));
    press(Qt::Key_F, Qt::ControlModifier);
    press(Qt::Key_A, Qt::ControlModifier);
    press(Qt::Key_C, Qt::ControlModifier);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), u"A line"_s);
    press(Qt::Key_Escape);
    EXPECT_EQ(page->property("done").toString(), u"find back"_s);
}

TEST_F(DetailPagesTest, ScreenReadersGetTheValueOfASetting) {
    show(uR"(
        Column {
            id: page
            width: 400; height: 200
            property string state: "Allowed"
            SettingsRow {
                title: "Camera"; detail: "For calls"
                Clickable { text: page.state; Accessible.name: "Camera: " + text }
            }
            SettingsRow {
                title: "Size"; detail: "Of messages"
                PopupButton { titles: ["Small", "Large"]; currentIndex: 1 }
            }
            SettingsRow {
                title: "Sounds"; detail: "For messages"
                Switch {}
            }
        })"_s);
    const auto next = [this] {
        press(Qt::Key_Tab);
        return focusName() + u", "_s +
               QAccessible::queryAccessibleInterface(focused())->text(QAccessible::Description);
    };
    EXPECT_EQ(next(), u"Camera: Allowed, "_s);
    EXPECT_EQ(next(), u"Size, Large"_s);
    EXPECT_EQ(next(), u"Sounds, For messages"_s);
}
