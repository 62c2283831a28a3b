#include "Awaiting.h"
#include "MarkdownParts.h"
#include "ScrollAnchor.h"
#include "ViewTest.h"

#include <QtTest>

namespace {

class MessageMarkdownTest : public ViewTest {};

/// A list with a single row. Its upper edge is that of the window.
class List : public QQuickItem, public ScrollAnchor {
public:
    void keepAnchored(int pixels) override { setY(y() - pixels); }
};

QVariantList partsOf(const QString& text) {
    return markdownParts(MarkdownDocument::parse(text, true), text);
}

/// Returns the code boxes that have been created, from top to bottom.
std::vector<QQuickItem*> boxesIn(const QQuickItem& markdown) {
    std::vector<QQuickItem*> boxes;
    for (auto* const part : markdown.childItems())
        if (part->property("code").isValid())
            boxes.push_back(part);
    return boxes;
}

} // namespace

TEST_F(MessageMarkdownTest, AlignsTextsByTheirDirection) {
    const QString text =
        "تفضل الأمر:\n```\nsudo apt install vyn\n```\nثم أعد التشغيل.\n\n> اقتباس\n\nThanks!";
    auto* const markdown = show("MessageMarkdown { widest: 300 }", {{"entries", partsOf(text)}});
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

TEST_F(MessageMarkdownTest, CreatesThePartsOfLongMessagesWhenTheyComeIntoView) {
    constexpr size_t count = 200;
    QString text;
    for (size_t number = 0; number < count; ++number)
        text += QString("```\n%1\n```\n").arg(number);
    auto* const page = show("Item { property alias entries: markdown.entries; width: 300; height: 300\n"
                            "MessageMarkdown { id: markdown; objectName: 'markdown'; widest: 300 } }",
                            {{"entries", partsOf(text)}});
    List list;
    list.setParentItem(page);
    auto& markdown = *find("markdown");
    markdown.setParentItem(&list);
    EXPECT_LT(boxesIn(markdown).size(), count / 2);

    list.setY(300 - markdown.implicitHeight());
    const auto last = [&] { return boxesIn(markdown).back(); };
    EVENTUALLY(last()->property("code").toString() == QString::number(count - 1));
    // The boxes above are created later, and aren't as high as estimated.
    const auto place = [&] { return last()->mapToItem(page, QPointF()).y(); };
    const auto before = place();
    size_t created = 0;
    const auto isComplete = [&] {
        QTest::qWait(100);
        const auto before = std::exchange(created, boxesIn(markdown).size());
        return created == before;
    };
    EVENTUALLY(isComplete());
    EXPECT_LT(created, count);
    EXPECT_NEAR(place(), before, 1);
}
