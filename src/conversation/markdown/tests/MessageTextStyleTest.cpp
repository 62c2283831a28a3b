#include "MessageTextStyle.h"

#include "Look.h"
#include "MarkdownParts.h"
#include "TestInputMethod.h"

#include <QTextBlock>
#include <QTextDocument>
#include <gtest/gtest.h>

namespace {

/// The parts of a text that are drawn as emoji.
QStringList emojiIn(const QString& text) {
    QTextDocument document;
    QTextCursor cursor(&document);
    MessageTextStyle().write(cursor, {{.text = text}}, {});
    QStringList emoji;
    for (auto part = document.firstBlock().begin(); !part.atEnd(); ++part)
        if (part.fragment().charFormat().fontFamilies().toStringList() == QStringList(emojiFamily))
            emoji += part.fragment().text();
    return emoji;
}

} // namespace

TEST(MessageTextStyleTest, EmojiKeepTheirColour) {
    const std::pair<QString, QStringList> cases[] = {
        {"I ❤️ it", {"❤️"}},
        {"❤ or ★", {}},
        {"☀️", {"☀️"}},
        // Combined emoji have no selector in the middle.
        {"Only 1️⃣", {"1⃣"}},
        {"👩‍❤️‍👩!", {"👩‍❤‍👩"}},
        {QString(QChar(0xfe0f)) + "stray", {QString(QChar(0xfe0f))}},
    };
    for (const auto& [text, emoji] : cases)
        EXPECT_EQ(emojiIn(text), emoji) << text.toStdString();
}

// Qt only skips whole blocks that are out of view. With a long text in a single block, it uses gigabytes of
// memory.
TEST(MessageTextStyleTest, EachLineOfAPlainTextIsABlock) {
    QTextDocument document;
    QTextCursor cursor(&document);
    MessageTextStyle().write(cursor, StyledText::plain("Log:\nשלום\nhttps://example.com\nend"));
    EXPECT_EQ(document.blockCount(), 4);
    for (auto block = document.begin(); block.isValid(); block = block.next()) {
        EXPECT_EQ(block.blockFormat().alignment(), Qt::AlignLeft | Qt::AlignAbsolute);
        EXPECT_EQ(block.blockFormat().topMargin(), 0);
    }
}

TEST(MessageTextStyleTest, EachLineHasItsOwnDirection) {
    TestInputMethod letters(Qt::RightToLeft);
    const QString message = "שלום!\n052 123 4567\nSee you!\nשלום!";
    const auto parts = markdownParts(MarkdownDocument::parse(message, true), message);
    for (const auto& text : {StyledText::plain(message), parts.front().toMap()["text"].value<StyledText>()}) {
        QTextDocument document;
        QTextCursor cursor(&document);
        // A `TextEdit` does this if the first line is Hebrew.
        auto option = document.defaultTextOption();
        option.setTextDirection(Qt::RightToLeft);
        document.setDefaultTextOption(option);
        MessageTextStyle().write(cursor, text);
        QList<Qt::LayoutDirection> directions;
        for (auto line = document.begin(); line.isValid(); line = line.next())
            directions += line.textDirection();
        EXPECT_EQ(directions, (QList{Qt::RightToLeft, Qt::LeftToRight, Qt::LeftToRight, Qt::RightToLeft}));
    }
}

TEST(MessageTextStyleTest, AlignsTheItemsOfANumberedList) {
    const QString list = "9. nine\n10. ten\n11. eleven";
    const auto parts = markdownParts(MarkdownDocument::parse(list, true), list);
    QTextDocument document;
    QTextCursor cursor(&document);
    MessageTextStyle().write(cursor, parts.front().toMap()["text"].value<StyledText>());
    ASSERT_EQ(document.blockCount(), 3);
    for (auto block = document.begin(); block.isValid(); block = block.next())
        EXPECT_EQ(block.blockFormat().leftMargin(), document.begin().blockFormat().leftMargin());
}
