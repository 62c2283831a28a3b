#include "PhotoTextSelection.h"
#include "Clipboard.h"

#include <QClipboard>
#include <QGuiApplication>
#include <gtest/gtest.h>

namespace {

/// Returns a word on a photo that is twice as wide as high.
PhotoWord word(const QString& text, double x, double y, const QString& gap) {
    return {text, {x, 2 * y, 0.1, 0.04}, gap};
}

} // namespace

TEST(PhotoTextSelectionTest, SelectsWordsInReadingOrder) {
    PhotoTextSelection text;
    text.setWords({200, 100},
                  {word("Rua", 0.1, 0.1, ""), word("das", 0.25, 0.1, " "), word("Flores", 0.4, 0.1, " "),
                   word("1200", 0.1, 0.13, "\n"), word("Lisboa", 0.25, 0.13, " ")});
    EXPECT_EQ(text.text, "Rua das Flores\n1200 Lisboa");
    EXPECT_TRUE(text.isText({0.15, 0.11}));
    EXPECT_FALSE(text.isText({0.7, 0.4}));

    text.begin(QPointF(0.45, 0.11));
    EXPECT_TRUE(text.bars.value().isEmpty());
    text.extend({0.12, 0.14});
    EXPECT_EQ(text.selected(), "Flores\n1200");
    // The bars of adjacent lines touch each other.
    const auto first = text.bars.value()[0].toMap();
    const auto second = text.bars.value()[1].toMap();
    EXPECT_NEAR(first["y"].toDouble() + first["height"].toDouble() / 2,
                second["y"].toDouble() - second["height"].toDouble() / 2, 1e-9);

    text.selectWord({0.3, 0.14});
    text.copy();
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "Lisboa");
    text.selectAll();
    EXPECT_EQ(text.selected(), text.text);
    text.clear();
    EXPECT_EQ(text.selected(), "");
}

TEST(PhotoTextSelectionTest, FollowsTheSlopeOfTheText) {
    PhotoTextSelection text;
    text.setWords({100, 100}, {{"Open", {0.1, 0.1, 0.2, 0.1}, ""},
                               {"studio", {0.5, 0.2, 0.2, 0.1}, " "},
                               {"today", {0.1, 0.4, 0.2, 0.1}, "\n"}});
    text.selectAll();
    const auto bars = text.bars.value();
    ASSERT_EQ(bars.size(), 2);
    EXPECT_NEAR(bars[0].toMap()["angle"].toDouble(), 14.04, 0.01);
    // The slope of a single word is that of the other lines.
    EXPECT_EQ(bars[0].toMap()["angle"], bars[1].toMap()["angle"]);
}
