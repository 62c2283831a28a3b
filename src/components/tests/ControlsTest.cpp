#include "ControlsTest.h"
#include "Awaiting.h"

#include <QAccessible>
#include <QTest>
#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

/// A control in QML, and its role for screen readers.
struct Control {
    const char* qml;
    QAccessible::Role role;
};

void PrintTo(const Control& control, std::ostream* out) {
    *out << control.qml;
}

bool showsRing(QQuickItem* item) {
    if (QByteArrayView(item->metaObject()->className()).startsWith("FocusRing"))
        return item->isVisible();
    const auto children = item->childItems();
    return std::any_of(children.begin(), children.end(), showsRing);
}

} // namespace

class PressedControlTest : public ControlsTest, public testing::WithParamInterface<Control> {};

TEST_P(PressedControlTest, CanBePressedByKeyboardAndByMouse) {
    QQuickItem* page = showBetweenFields(
        QString::fromLatin1(GetParam().qml)
            .arg(u"objectName: \"control\"; text: \"Mute\"; onClicked: ++parent.pressed"_s));
    QQuickItem* control = find(u"control"_s);

    press(Qt::Key_Tab);
    ASSERT_EQ(focused(), control);
    EXPECT_TRUE(showsRing(control));
    press(Qt::Key_Space);
    press(Qt::Key_Return);
    EXPECT_EQ(page->property("pressed"), 2);
    press(Qt::Key_Tab);
    EXPECT_EQ(focused(), find(u"after"_s));

    clickOnce(control);
    EXPECT_EQ(page->property("pressed"), 3);
    EXPECT_EQ(focused(), find(u"after"_s)) << "A click doesn't move the focus.";
    EXPECT_FALSE(showsRing(control));

    control->setEnabled(false);
    clickOnce(control);
    EXPECT_EQ(page->property("pressed"), 3);
    press(Qt::Key_Backtab, Qt::ShiftModifier);
    EXPECT_EQ(focused(), find(u"before"_s));
}

TEST_P(PressedControlTest, HasItsRoleForScreenReaders) {
    showBetweenFields(QString::fromLatin1(GetParam().qml).arg(u"objectName: \"control\"; text: \"Mute\""_s));
    QAccessibleInterface* spoken = QAccessible::queryAccessibleInterface(find(u"control"_s));
    ASSERT_NE(spoken, nullptr);
    EXPECT_EQ(spoken->role(), GetParam().role);
}

INSTANTIATE_TEST_SUITE_P(
    Kinds, PressedControlTest,
    testing::Values(Control{"Button { %1 }", QAccessible::Button},
                    Control{"LinkButton { %1 }", QAccessible::Button},
                    Control{"RoundButton { icon.name: \"plus\"; %1 }", QAccessible::Button},
                    Control{"Switch { %1 }", QAccessible::CheckBox},
                    Control{"CheckBox { %1 }", QAccessible::CheckBox},
                    Control{"CheckBox { autoExclusive: true; %1 }", QAccessible::RadioButton},
                    Control{"RadioButton { %1 }", QAccessible::RadioButton}));

TEST_F(ControlsTest, ABusyButtonKeepsItsWidthAndFocusButCannotBePressed) {
    QQuickItem* page = showBetweenFields(
        u"Button { objectName: \"send\"; text: \"Send code\"; onClicked: ++parent.pressed }"_s);
    QQuickItem* button = find(u"send"_s);
    press(Qt::Key_Tab);
    const qreal width = button->width();
    button->setProperty("busy", true);

    press(Qt::Key_Space);
    press(Qt::Key_Return);
    click(button);
    EXPECT_EQ(page->property("pressed"), 0);
    EXPECT_EQ(focused(), button);
    EXPECT_EQ(button->width(), width);
}

TEST_F(ControlsTest, ArrowKeysSelectSegmentsInReadingDirection) {
    showBetweenFields(uR"(SegmentedControl {
            objectName: "filter"; titles: ["All", "Unread", "Groups"]
            onActivated: index => currentIndex = index
        })"_s);
    QQuickItem* filter = find(u"filter"_s);
    press(Qt::Key_Tab);
    ASSERT_EQ(focused(), filter);
    press(Qt::Key_Right);
    press(Qt::Key_Right);
    press(Qt::Key_Right);
    EXPECT_EQ(filter->property("currentIndex"), 2);

    window.contentItem()->childItems().first()->setProperty("mirroring", true);
    press(Qt::Key_Left);
    EXPECT_EQ(filter->property("currentIndex"), 1);
}

/// If a control changed on its own, it would show the wrong state after a change that was refused.
TEST_F(ControlsTest, ControlsDoNotChangeTheirOwnValue) {
    QQuickItem* page = showBetweenFields(uR"(
        Column {
            property bool on: false
            property int chosen: 0
            property int wanted: 0
            Switch { objectName: "switch"; checked: parent.on; onToggled: ++parent.wanted }
            CheckBox { objectName: "box"; checked: parent.on; onToggled: ++parent.wanted }
            SegmentedControl {
                objectName: "segments"; titles: ["All", "Unread"]
                currentIndex: parent.chosen; onActivated: ++parent.wanted
            }
        })"_s);
    QQuickItem* choices = page->childItems().at(1);
    for (const auto& name : {u"switch"_s, u"box"_s}) {
        click(find(name));
        EXPECT_EQ(find(name)->property("checked"), false) << name.toStdString();
    }
    find(u"segments"_s)->forceActiveFocus();
    press(Qt::Key_Right);
    EXPECT_EQ(find(u"segments"_s)->property("currentIndex"), 0);
    EXPECT_EQ(choices->property("wanted"), 3);

    choices->setProperty("on", true);
    choices->setProperty("chosen", 1);
    EXPECT_EQ(find(u"switch"_s)->property("checked"), true);
    EXPECT_EQ(find(u"segments"_s)->property("currentIndex"), 1);
}

TEST_F(ControlsTest, SegmentsAreEquallyWideUnlessATitleDoesNotFit) {
    showBetweenFields(
        u"SegmentedControl { objectName: \"tabs\"; width: 400; titles: [\"All\", \"Requests received\", \"Add\"] }"_s);
    const auto widths = [this] {
        std::vector<qreal> widths;
        for (const auto& title : {u"All"_s, u"Requests received"_s, u"Add"_s})
            widths.push_back(named(title)->width());
        return widths;
    };
    EXPECT_THAT(widths(), testing::Each(132));
    find(u"tabs"_s)->setWidth(230);
    const auto narrow = widths();
    EXPECT_GT(narrow[1], 2 * narrow[0]);
    EXPECT_NEAR(narrow[0] + narrow[1] + narrow[2], 226, 0.01);
}

/// Without a graphics card, each frame keeps all cores busy.
TEST_F(ControlsTest, SpinnersDrawFewFramesAndNoneWhileHidden) {
    QQuickItem* page = show(u"Row { Spinner {} Spinner {} }"_s);
    int frames = 0;
    QObject::connect(&window, &QQuickWindow::frameSwapped, &window, [&] { ++frames; });
    QTest::qWait(1000);
    EXPECT_GE(frames, 5);
    EXPECT_LE(frames, 15);
    page->setVisible(false);
    QTest::qWait(100);
    frames = 0;
    QTest::qWait(300);
    EXPECT_EQ(frames, 0);
}

TEST_F(ControlsTest, APopupButtonOffersItsTitlesInAMenu) {
    QQuickItem* page = showBetweenFields(uR"(
        PopupButton {
            objectName: "color"; text: "Message color"; titles: ["Blue", "Green"]
            onActivated: index => currentIndex = parent.pressed = index
        })"_s);
    QQuickItem* button = find(u"color"_s);
    press(Qt::Key_Tab);
    press(Qt::Key_Space);
    press(Qt::Key_Down);
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EXPECT_EQ(button->property("currentIndex"), 1);
    EXPECT_EQ(page->property("pressed"), 1);
    EXPECT_EQ(focused(), button);
}

TEST_F(ControlsTest, KeysScrollAPageUnlessAFieldNeedsThem) {
    QQuickItem* page = show(uR"(
        PageColumn {
            width: 300; height: 200
            TextField { objectName: "field" }
            Button { objectName: "button"; text: "Reply" }
            Item { width: 10; height: 900 }
        })"_s);
    find(u"field"_s)->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Down);
    EXPECT_EQ(page->property("contentY"), 0);
    press(Qt::Key_Tab);
    press(Qt::Key_Down);
    EXPECT_GT(page->property("contentY").toReal(), 0);
    press(Qt::Key_End);
    EXPECT_TRUE(page->property("atYEnd").toBool());
}

TEST_F(ControlsTest, AControlThatIsDisabledUnderTheMouseIsNotHovered) {
    for (const auto& type : {u"Button"_s, u"Switch"_s, u"CheckBox"_s}) {
        showBetweenFields(type + u" { objectName: 'control' }"_s);
        auto* const control = find(u"control"_s);
        const auto isHovered = [&] { return control->property("hovered").toBool(); };
        hover(control);
        EVENTUALLY(isHovered());
        control->setEnabled(false);
        EXPECT_FALSE(isHovered()) << qPrintable(type);
        control->setEnabled(true);
        hover(control);
        EVENTUALLY(isHovered());
    }
}
