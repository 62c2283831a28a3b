#include "ControlsTest.h"
#include "TestInputMethod.h"

#include <QAccessible>
#include <QClipboard>
#include <QGuiApplication>

using namespace Qt::StringLiterals;

using TextFieldsTest = ControlsTest;

TEST_F(TextFieldsTest, ScreenReadersGetTheWholeTextOfAField) {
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

TEST_F(TextFieldsTest, AFieldShowsItsErrorBelowItself) {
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

TEST_F(TextFieldsTest, ScreenReadersGetNoPasswords) {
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

TEST_F(TextFieldsTest, AClickCommitsComposedTextFirst) {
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

TEST_F(TextFieldsTest, ComposedTextIsInsertedOnceAndCancelledTextNever) {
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

TEST_F(TextFieldsTest, AFieldReportsTextWhileItIsBeingComposed) {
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

TEST_F(TextFieldsTest, NumbersAreLeftToRightWithAnArabicKeyboard) {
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

TEST_F(TextFieldsTest, ARightClickOnAFieldOpensItsContextMenu) {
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

TEST_F(TextFieldsTest, ATextAreaGrowsToItsLimitAndTabLeavesIt) {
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

TEST_F(TextFieldsTest, PastedLinesAreAsHighAsTypedOnes) {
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

TEST_F(TextFieldsTest, ATextAreaReportsOnlyChangesByThePerson) {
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
