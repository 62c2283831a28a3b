#include "ControlsTest.h"

#include <QAccessible>
#include <array>

using namespace Qt::StringLiterals;

using LabelsTest = ControlsTest;

TEST_F(LabelsTest, ArabicNamesAreAlignedLikeAllOthers) {
    QQuickItem* name = show(u"Label { width: 200; text: \"عمر\" }"_s);
    EXPECT_EQ(name->property("effectiveHorizontalAlignment").toInt(), Qt::AlignLeft);
    name->setProperty("wrapMode", 4); // a paragraph
    EXPECT_EQ(name->property("effectiveHorizontalAlignment").toInt(), Qt::AlignRight);
}

/// Extra line height only belongs between lines, and not above the first or below the last one.
TEST_F(LabelsTest, ALabelIsAsHighAsItsLetters) {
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

TEST_F(LabelsTest, ALongTextCanBeScrolledByKeyboard) {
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

TEST_F(LabelsTest, ALongTextHasAMaximumHeight) {
    show(u"Column { width: 300; height: 400; BoundedText { width: 300; text: \"Hello\\n\".repeat(400) } "
         "Button { objectName: \"below\"; text: \"Decline\" } }"_s);
    EXPECT_LT(find(u"below"_s)->y(), 200);
}
