#include "Awaiting.h"
#include "TestInputMethod.h"
#include "ViewTest.h"

#include <QAccessible>
#include <QClipboard>
#include <QGuiApplication>
#include <QTest>
#include <array>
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

class ControlsTest : public ViewTest {
protected:
    /// Shows a control between two text fields. The page's property `pressed` counts its presses.
    QQuickItem* showBetweenFields(const QString& control) {
        QQuickItem* page = show(uR"(
            Column {
                property int pressed: 0
                width: 400; height: 400
                TextField { objectName: "before" }
                %1
                TextField { objectName: "after" }
            })"_s.arg(control));
        find(u"before"_s)->forceActiveFocus();
        return page;
    }
};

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

TEST_F(ControlsTest, ScreenReadersGetTheWholeTextOfAField) {
    for (const auto* const field : {"TextField", "SearchField"}) {
        SCOPED_TRACE(field);
        auto* const shown = show(u"%1 { width: 200; text: 'Lisbon trip' }"_s.arg(field));
        auto* const reader = QAccessible::queryAccessibleInterface(shown);
        ASSERT_TRUE(reader && reader->textInterface());
        int start = -1;
        int end = -1;
        reader->textInterface()->attributes(3, &start, &end);
        EXPECT_EQ(reader->textInterface()->text(start, end), "Lisbon trip");
    }
}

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

TEST_F(ControlsTest, AFieldShowsItsErrorBelowItself) {
    showBetweenFields(u"TextField { objectName: \"mail\"; placeholderText: \"Email\" }"_s);
    QQuickItem* field = find(u"mail"_s);
    EXPECT_EQ(field->height(), 38);
    press(Qt::Key_Tab);
    type(u"élis@"_s);
    EXPECT_EQ(field->property("text"), u"élis@"_s);

    field->setProperty("error", u"Enter a full email address."_s);
    EXPECT_GT(field->height(), 38 + 14);
    EXPECT_EQ(QAccessible::queryAccessibleInterface(field)->text(QAccessible::Description),
              u"Enter a full email address."_s);
    field->setProperty("error", QString());
    EXPECT_EQ(field->height(), 38);
}

TEST_F(ControlsTest, ScreenReadersGetNoPasswords) {
    showBetweenFields(
        u"TextField { objectName: \"secret\"; placeholderText: \"Password\"; text: \"mugs\" }"_s);
    QQuickItem* field = find(u"secret"_s);
    const auto told = [&](QAccessible::Text kind) {
        return QAccessible::queryAccessibleInterface(field)->text(kind);
    };
    // A screen reader may ask while the field is still being created.
    EXPECT_EQ(told(QAccessible::Value), u"mugs"_s);
    field->setProperty("passwordCharacter", u"•"_s);
    field->setProperty("echoMode", 2);
    EXPECT_EQ(told(QAccessible::Value), u"••••"_s);
    EXPECT_EQ(told(QAccessible::Name), u"Password"_s);
    EXPECT_EQ(QAccessible::queryAccessibleInterface(field)->rect().size(), field->size().toSize());
}

TEST_F(ControlsTest, ShortcutsWorkAsSoonAsASheetCloses) {
    QQuickItem* page = show(uR"(
        Item {
            property int pressed: 0
            id: page; width: 600; height: 400
            Shortcut { sequence: "Ctrl+K"; onActivated: ++page.pressed }
            function tell() { alert.open() }
            Alert { id: alert; title: "Done"; text: "All of it" }
        })"_s);
    QMetaObject::invokeMethod(page, "tell");
    EVENTUALLY(focusName() == "OK");
    press(Qt::Key_K, Qt::ControlModifier);
    EXPECT_EQ(page->property("pressed"), 0);
    press(Qt::Key_Escape);
    press(Qt::Key_K, Qt::ControlModifier);
    EXPECT_EQ(page->property("pressed"), 1);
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

TEST_F(ControlsTest, AClickCommitsComposedTextFirst) {
    TestInputMethod letters;
    auto* const form = show(uR"(
        Item {
            width: 200; height: 150
            property string sent
            TextArea { id: words; width: 200; placeholderText: "Reply" }
            Button { y: 100; text: "Send"; enabled: words.text !== ""; onClicked: parent.sent = words.text }
        })"_s);
    click(named(u"Reply"_s));
    letters.compose(u"네"_s);
    click(named(u"Send"_s));
    EXPECT_EQ(form->property("sent"), u"네"_s);
}

TEST_F(ControlsTest, ComposedTextIsInsertedOnceAndCancelledTextNever) {
    TestInputMethod letters;
    show(uR"(
        Item {
            width: 200; height: 150
            TextArea { objectName: "first"; width: 200; placeholderText: "First" }
            TextArea { objectName: "second"; y: 100; width: 200; placeholderText: "Second" }
        })"_s);
    const auto texts = [&] {
        return QStringList{find(u"first"_s)->property("text").toString(),
                           find(u"second"_s)->property("text").toString()};
    };
    click(named(u"First"_s));
    letters.compose(u"네"_s);
    click(named(u"Second"_s));
    letters.write(u"네"_s); // some ibus engines commit the text again
    EXPECT_EQ(texts(), QStringList({u"네"_s, {}}));
    letters.compose(u"네"_s);
    letters.write(u"네"_s);
    letters.write(u"네"_s); // the person accepts the same word as a suggestion
    EXPECT_EQ(texts(), QStringList({u"네"_s, u"네네"_s}));

    for (const bool byKey : {false, true}) {
        letters.compose(u"你"_s);
        letters.hide();
        byKey ? press(Qt::Key_Tab) : click(find(u"first"_s));
        EXPECT_EQ(texts(), QStringList({u"네"_s, u"네네"_s}));
    }
}

TEST_F(ControlsTest, AFieldReportsTextWhileItIsBeingComposed) {
    TestInputMethod letters;
    auto* const form = show(uR"(
        Item {
            property string name: "김 "
            property string told
            width: 200; height: 100
            TextField {
                placeholderText: "Name"
                value: parent.name
                onEdited: value => {
                    parent.told += value + "|";
                    parent.name = value;
                }
            }
            Button { y: 50; text: "Save" }
        })"_s);
    const auto told = [&] {
        const auto told = form->property("told").toString();
        form->setProperty("told", QString());
        return told;
    };
    auto* const field = named(u"Name"_s);
    field->forceActiveFocus();
    press(Qt::Key_End);
    letters.compose(u"ㅁ"_s);
    letters.compose(u"미"_s);
    EXPECT_EQ(told(), u"김 ㅁ|김 미|"_s);
    letters.compose({});
    EXPECT_EQ(told(), u"김 |"_s);
    letters.compose(u"민"_s);
    told();
    click(named(u"Save"_s));
    EXPECT_EQ(told(), QString()) << "The text was committed, but hasn't changed.";
    EXPECT_EQ(field->property("text"), u"김 민"_s);
    form->setProperty("name", u"이"_s);
    EXPECT_EQ(field->property("text"), u"이"_s);
}

TEST_F(ControlsTest, NumbersAreLeftToRightWithAnArabicKeyboard) {
    TestInputMethod letters(Qt::RightToLeft);
    QQuickItem* field = show(u"TextField { width: 200; text: \"4000 1234\" }"_s);
    const auto placeOf = [&](int letter) {
        QRectF place;
        QMetaObject::invokeMethod(field, "positionToRectangle", Q_RETURN_ARG(QRectF, place),
                                  Q_ARG(int, letter));
        return place.x();
    };
    EXPECT_LT(placeOf(1), placeOf(6));
    field->setProperty("text", u"عمر 1234"_s);
    EXPECT_GT(placeOf(1), placeOf(6));
}

TEST_F(ControlsTest, ArabicNamesAreAlignedLikeAllOthers) {
    QQuickItem* name = show(u"Label { width: 200; text: \"عمر\" }"_s);
    EXPECT_EQ(name->property("effectiveHorizontalAlignment").toInt(), Qt::AlignLeft);
    name->setProperty("wrapMode", 4); // a paragraph
    EXPECT_EQ(name->property("effectiveHorizontalAlignment").toInt(), Qt::AlignRight);
}

TEST_F(ControlsTest, ARightClickOnAFieldOpensItsContextMenu) {
    showBetweenFields(u"TextField { objectName: \"name\"; text: \"Vela\" }"_s);
    QQuickItem* field = find(u"name"_s);
    click(field, Qt::RightButton);
    EXPECT_NE(focused(), field);
    press(Qt::Key_Down);
    press(Qt::Key_Up); // continues at the last row
    press(Qt::Key_Return);
    EXPECT_EQ(focused(), field);
    EXPECT_EQ(field->property("selectedText"), u"Vela"_s);
}

TEST_F(ControlsTest, KeysSkipRemovedRowsOfAMenu) {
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

TEST_F(ControlsTest, ATextAreaGrowsToItsLimitAndTabLeavesIt) {
    showBetweenFields(u"TextArea { objectName: \"note\"; maximumLines: 5 }"_s);
    QQuickItem* area = find(u"note"_s);
    const qreal height = area->height();
    press(Qt::Key_Tab);
    for (int line = 0; line < 4; ++line)
        press(Qt::Key_Return);
    const qreal fiveLines = area->height();
    EXPECT_GT(fiveLines, height);
    press(Qt::Key_Return);
    EXPECT_EQ(area->height(), fiveLines);

    press(Qt::Key_Tab);
    EXPECT_EQ(focused(), find(u"after"_s));
    EXPECT_EQ(area->property("text"), QString(5, u'\n'));
}

TEST_F(ControlsTest, PastedLinesAreAsHighAsTypedOnes) {
    showBetweenFields(u"TextArea { objectName: \"note\"; maximumLines: 5 }"_s);
    QQuickItem* area = find(u"note"_s);
    press(Qt::Key_Tab);
    press(Qt::Key_A);
    press(Qt::Key_Return);
    press(Qt::Key_B);
    const qreal typed = area->height();
    QGuiApplication::clipboard()->setText(u"One\ntwo"_s);
    press(Qt::Key_A, Qt::ControlModifier);
    press(Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(area->property("text"), u"One\ntwo"_s);
    EXPECT_EQ(area->height(), typed);
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(area->property("text"), u"a\nb"_s);
    EXPECT_EQ(area->height(), typed);
}

TEST_F(ControlsTest, ATextAreaReportsOnlyChangesByThePerson) {
    QQuickItem* page = showBetweenFields(
        u"TextArea { objectName: \"note\"; text: \"A\\u00a0b\"; onTextEdited: ++parent.pressed }"_s);
    press(Qt::Key_Tab);
    EXPECT_EQ(page->property("pressed"), 0);
    press(Qt::Key_C);
    EXPECT_EQ(page->property("pressed"), 1);
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(page->property("pressed"), 2);
    find(u"note"_s)->setProperty("text", u"Another"_s);
    EXPECT_EQ(page->property("pressed"), 2);
    QGuiApplication::clipboard()->setText(u"one"_s);
    press(Qt::Key_V, Qt::ControlModifier);
    EXPECT_GT(page->property("pressed").toInt(), 2);
}

TEST_F(ControlsTest, ALongTextCanBeScrolledByKeyboard) {
    showBetweenFields(
        u"BoundedText { objectName: \"words\"; width: 360; text: \"A long line of what I do and like. \".repeat(60) }"_s);
    QQuickItem* words = find(u"words"_s);
    press(Qt::Key_Tab);
    press(Qt::Key_Down);
    EXPECT_GT(words->property("contentY").toReal(), 0);
    press(Qt::Key_End);
    EXPECT_TRUE(words->property("atYEnd").toBool());
    press(Qt::Key_Tab);
    EXPECT_EQ(focused(), find(u"after"_s));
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

/// Extra line height only belongs between lines, and not above the first or below the last one.
TEST_F(ControlsTest, ALabelIsAsHighAsItsLetters) {
    QQuickItem* page = show(u"Column { Repeater { model: 11; Label { style: index; text: \"One\" } } }"_s);
    constexpr std::array letters{32, 26, 23, 19, 17, 17, 16, 15, 14, 13, 16};
    constexpr std::array lines{32, 26, 24, 20, 20, 20, 18, 16, 14, 12, 19};
    for (size_t style = 0; style < letters.size(); ++style) {
        QQuickItem* label = page->childItems().at(qsizetype(style));
        EXPECT_EQ(label->height(), letters[style]) << "style " << style;
        EXPECT_EQ(QAccessible::queryAccessibleInterface(label)->text(QAccessible::Name), u"One"_s);
        label->setProperty("text", u"One\ntwo\nthree"_s);
        EXPECT_EQ(label->height(), letters[style] + 2 * lines[style]) << "style " << style;
    }
}

struct Name {
    const char* text;
    const char* letters;
};

class InitialsTest : public ViewTest, public testing::WithParamInterface<Name> {};

TEST_P(InitialsTest, UseTheFirstAndTheLastWord) {
    const QQuickItem* avatar =
        show(u"InitialsAvatar { text: \"%1\" }"_s.arg(QString::fromUtf8(GetParam().text)));
    EXPECT_EQ(avatar->property("letters"), QString::fromUtf8(GetParam().letters));
}

INSTANTIATE_TEST_SUITE_P(Names, InitialsTest,
                         testing::Values(Name{"Vela Orn", "VO"}, Name{"vela", "V"},
                                         Name{"Vela Tam Orn", "VO"}, Name{"", "?"},
                                         Name{"Ria (Berlin) -", "RB"}, Name{"“vela”", "V"}, Name{"...", "."},
                                         Name{"élan 👩🏽‍🚀", "É👩🏽‍🚀"}));

TEST_F(ControlsTest, TheColourOfANameIgnoresItsCase) {
    QQuickItem* avatar = show(u"InitialsAvatar { text: \"VELA\" }"_s);
    const QVariant color = avatar->property("discColor");
    avatar->setProperty("text", u"vela"_s);
    EXPECT_EQ(avatar->property("discColor"), color);
}

TEST_F(ControlsTest, ALongTextHasAMaximumHeight) {
    show(u"Column { width: 300; height: 400; BoundedText { width: 300; text: \"Hello\\n\".repeat(400) } "
         "Button { objectName: \"below\"; text: \"Decline\" } }"_s);
    EXPECT_LT(find(u"below"_s)->y(), 200);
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
