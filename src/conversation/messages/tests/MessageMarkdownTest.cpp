#include "MarkdownParts.h"
#include "ViewTest.h"

class MessageMarkdownTest : public ViewTest {};

TEST_F(MessageMarkdownTest, AlignsTextsByTheirDirection) {
    const QString text =
        "تفضل الأمر:\n```\nsudo apt install vyn\n```\nثم أعد التشغيل.\n\n> اقتباس\n\nThanks!";
    auto* const markdown = show("MessageMarkdown { widest: 300 }",
                                {{"entries", markdownParts(MarkdownDocument::parse(text, true), text)}});
    save("right-to-left");
    std::vector<QQuickItem*> parts;
    for (auto* const part : markdown->childItems())
        if (part->isVisible() && part->width() > 0)
            parts.push_back(part);
    ASSERT_EQ(parts.size(), 5);
    EXPECT_EQ(markdown->width(), 300);
    for (const size_t arabic : {0, 2, 3}) {
        EXPECT_GT(parts[arabic]->x(), 0) << arabic;
        EXPECT_EQ(parts[arabic]->x() + parts[arabic]->width(), 300) << arabic;
    }
    EXPECT_EQ(parts[4]->x(), 0);
}
