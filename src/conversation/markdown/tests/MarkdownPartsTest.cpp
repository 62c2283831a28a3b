#include "MarkdownParts.h"
#include "StyledText.h"

#include <gtest/gtest.h>

namespace {

QString words(const StyledText& text) {
    QStringList paragraphs;
    for (const auto& paragraph : text.paragraphs) {
        const auto begin = paragraph.continuesItem ? u"+ "_qs : paragraph.marker + ' ';
        paragraphs += QString(paragraph.depth, '>') + begin + plainText(paragraph.runs);
    }
    return paragraphs.join('/');
}

QStringList described(const QVariantList& parts) {
    QStringList list;
    for (const auto& part : parts) {
        const auto fields = part.toMap();
        auto text = fields["text"].value<StyledText>();
        if (const auto marker = fields["marker"]; marker.isValid()) {
            text = marker.value<StyledText>();
            text.paragraphs.front().continuesItem = fields["continued"].toBool();
        }
        list += fields["kind"].toString() + (text.paragraphs.empty() ? QString() : ":" + words(text));
        list += described(fields["parts"].toList());
    }
    return list;
}

QStringList parts(const QString& markdown) {
    return described(markdownParts(MarkdownDocument::parse(markdown, true), markdown));
}

} // namespace

TEST(MarkdownPartsTest, PutsMarkersBeforeListsAndBarsBesideQuotes) {
    const std::pair<const char*, QStringList> cases[] = {
        {"Hello **world**", {"text: Hello world"}},
        {"# Title\nBody", {"text: Title/ Body"}},
        {"- one\n- two\n  - inner", {u"text:• one/• two/>• inner"_qs}},
        {"3. three\n4. four", {"text:3. three/4. four"}},
        {"- [x] done\n- [ ] open", {u"text:☑ done/☐ open"_qs}},
        {"- first\n\n  second", {u"text:• first/+ second"_qs}},
        {"> said\n\nanswered", {"quote", "text: said", "text: answered"}},
        {"> - listed", {u"text:• listed"_qs}},
        {"before\n\n```\na\nb\n```\n\n---", {"text: before", "code: a\nb", "rule"}},
        {"- ```\n  code\n  ```", {u"listItem:• "_qs, "code: code"}},
        {"1. Run\n\n   ```\n   x\n   ```\n\n   then",
         {"text:1. Run", "listItem:+ ", "code: x", "text:+ then"}},
        {"- Files\n  - [A](/home/a/a.txt)\n  - [B](/home/a/b.txt)",
         {u"text:• Files"_qs, u"listItem:>• "_qs, "computerFile", u"listItem:>• "_qs, "computerFile"}},
        {"> said\n>\n> ```\n> code\n> ```\n\nanswered",
         {"quote", "text: said", "code: code", "text: answered"}},
        {"|a|b|\n|-|-|\n|1|2|", {"table"}},
        {"Here: [Report](/home/a/report.pdf)", {"text: Here:", "computerFile"}},
        {"<div></div>", {"text: <div></div>"}},
    };
    for (const auto& [markdown, expected] : cases)
        EXPECT_EQ(parts(markdown), expected) << markdown;
}

TEST(MarkdownPartsTest, ShowsTablesWithVeryLongRowsAsText) {
    const QString cell(11'000, 'x');
    EXPECT_EQ(parts("|a|b|\n|-|-|\n|" + cell + "|2|"), QStringList("text: a | b/+ " + cell + " | 2"));
}

TEST(MarkdownPartsTest, PlainTextOnlyGetsLinks) {
    const auto text = StyledText::plain("<b>*no* markup</b>, see https://example.com/a?b=1&c=2.");
    const auto& runs = text.paragraphs.front().runs;
    EXPECT_EQ(plainText(runs), "<b>*no* markup</b>, see https://example.com/a?b=1&c=2.");
    ASSERT_EQ(runs.size(), 3u);
    EXPECT_EQ(runs[1].link, QUrl("https://example.com/a?b=1&c=2"));
}
