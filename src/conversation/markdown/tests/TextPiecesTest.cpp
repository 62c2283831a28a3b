#include "TextPieces.h"

#include <gtest/gtest.h>

namespace {

QString joined(const std::vector<TextPiece>& pieces) {
    QString text;
    for (size_t index = 0; index < pieces.size(); ++index) {
        if (index > 0 && pieces[index].join != TextPiece::Join::none)
            text += '\n';
        const auto& paragraphs = pieces[index].text.paragraphs;
        for (size_t paragraph = 0; paragraph < paragraphs.size(); ++paragraph)
            text += (paragraph > 0 ? "\n" : "") + plainText(paragraphs[paragraph].runs);
    }
    return text;
}

} // namespace

TEST(TextPiecesTest, AreSmallAndComplete) {
    const auto family = QString(u8"👨‍👩‍👧‍👦");
    const std::pair<const char*, QString> texts[] = {
        {"without blanks", QString(50'000, 'x')},
        {"words", QString("word ").repeated(10'000)},
        {"short lines", QString("a\n").repeated(20'000)},
        {"empty lines", QString(5000, '\n')},
        {"families", family.repeated(2000)},
        {"emoji", QString(u8"😀").repeated(2000)},
        {"links", QString("see https://example.com/a, ").repeated(2000)},
    };
    for (const auto& [name, text] : texts) {
        SCOPED_TRACE(name);
        const auto pieces = piecesOf(StyledText::plain(text));
        EXPECT_EQ(joined(pieces), text);
        for (const auto& piece : pieces) {
            const auto part = joined({piece});
            EXPECT_LE(StyledText::layoutCost(part), 2000);
            EXPECT_LE(part.count('\n'), 80);
            if (text.startsWith(family)) {
                EXPECT_EQ(part.size() % family.size(), 0);
            }
        }
    }
}

TEST(TextPiecesTest, EmojiAndLineBreaksMakeATextLarge) {
    EXPECT_FALSE(StyledText::plain(QString(5000, 'x')).isLarge());
    EXPECT_TRUE(StyledText::plain(QString(u8"😀").repeated(1000)).isLarge());
    EXPECT_TRUE(StyledText::plain(QString(2000, '\n')).isLarge());
}

TEST(TextPiecesTest, KeepParagraphsWhole) {
    StyledText text;
    for (int number = 0; number < 40; ++number)
        text.paragraphs.push_back({.runs = {{.text = QString("word ").repeated(60)}}, .marker = u"•"_qs});
    const auto pieces = piecesOf(text);
    EXPECT_GT(pieces.size(), 5u);
    std::vector<StyledText::Paragraph> paragraphs;
    for (const auto& piece : pieces)
        std::ranges::copy(piece.text.paragraphs, std::back_inserter(paragraphs));
    EXPECT_EQ(paragraphs, text.paragraphs);
}
