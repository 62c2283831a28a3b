#include "MessageTextStyle.h"

#include "Look.h"
#include "MarkdownParts.h"
#include "TestInputMethod.h"

#include <QAbstractTextDocumentLayout>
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

TEST(MessageTextStyleTest, KeepsPhoneNumbersInOrderBetweenArabicWords) {
    for (const QString number : {"052 123 4567", "+972 52-123-4567", "(046) 70 123", "٠٥٢ ١٢٣ ٤٥٦٧"}) {
        QTextDocument document;
        QTextCursor cursor(&document);
        MessageTextStyle().write(cursor, StyledText::plain("اتصل بي على " + number + ", 88 غدا"));
        document.documentLayout()->documentSize(); // lays out the text
        const auto block = document.firstBlock();
        const auto start = int(block.text().indexOf(number));
        const auto line = block.layout()->lineAt(0);
        // At the ends of the number, the caret may be beside the next word.
        for (int letter = start + 1; letter < start + number.size() - 1; ++letter)
            EXPECT_LT(line.cursorToX(letter), line.cursorToX(letter + 1)) << number.toStdString();
        // The next number follows at the left.
        EXPECT_LT(line.cursorToX(int(block.text().indexOf("88"))), line.cursorToX(start + 1));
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
