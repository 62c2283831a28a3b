#include "TextLook.h"

#include "Look.h"

#include <QTextBlock>
#include <QTextDocument>
#include <gtest/gtest.h>

namespace {

/// What of a text is drawn as emoji.
QStringList emojiIn(const QString& text) {
    QTextDocument document;
    QTextCursor cursor(&document);
    TextLook().write(cursor, {{.text = text}}, {});
    QStringList emoji;
    for (auto part = document.firstBlock().begin(); !part.atEnd(); ++part)
        if (part.fragment().charFormat().fontFamilies().toStringList() == QStringList(emojiFamily))
            emoji += part.fragment().text();
    return emoji;
}

} // namespace

TEST(TextLookTest, EmojiKeepTheirColour) {
    const std::pair<QString, QStringList> cases[] = {
        {"I ❤️ it", {"❤️"}},
        {"❤ or ★", {}},
        {"☀️", {"☀️"}},
        // They join without the selector in their middle.
        {"Only 1️⃣", {"1⃣"}},
        {"👩‍❤️‍👩!", {"👩‍❤‍👩"}},
        {QString(QChar(0xfe0f)) + "stray", {QString(QChar(0xfe0f))}},
    };
    for (const auto& [text, emoji] : cases)
        EXPECT_EQ(emojiIn(text), emoji) << text.toStdString();
}
