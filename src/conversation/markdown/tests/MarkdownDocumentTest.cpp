#include "MarkdownDocument.h"

#include <QElapsedTimer>
#include <ctime>
#include <gmock/gmock.h>
#include <malloc.h>
#include <sanitizer/allocator_interface.h>

namespace {

/// Describes runs of text, with their formatting and links in angle brackets.
QString shown(const MarkdownInlines& runs) {
    QString text;
    for (const auto& run : runs) {
        QString marks;
        if (run.traits.testFlag(MarkdownTrait::bold))
            marks += 'b';
        if (run.traits.testFlag(MarkdownTrait::italic))
            marks += 'i';
        if (run.traits.testFlag(MarkdownTrait::strikethrough))
            marks += 's';
        if (run.traits.testFlag(MarkdownTrait::code))
            marks += 'c';
        if (run.link)
            marks += '>' + run.link->toString();
        text += marks.isEmpty() ? run.text : '<' + marks + ' ' + run.text + '>';
    }
    return text.replace(QChar(0x2028), '/');
}

struct Short {
    QString operator()(const MarkdownParagraph& block) const { return shown(block.runs); }
    QString operator()(const MarkdownHeading& block) const {
        return QString(block.level, '#') + shown(block.runs);
    }
    QString operator()(const MarkdownCode& block) const {
        return "code:" + block.language.value_or("-") + ':' + block.code;
    }
    QString operator()(const MarkdownTable& block) const {
        return QString("table:%1x%2").arg(block.columnCount()).arg(block.rows.size());
    }
    QString operator()(const MarkdownImage& block) const { return "image:" + block.alt; }
    QString operator()(const ComputerFileReference& block) const {
        return "file:" + block.label + '=' + block.path;
    }
    QString operator()(const MarkdownRule&) const { return "---"; }
};

struct ShortContainer {
    QString operator()(const MarkdownQuote&) const { return "> "; }
    QString operator()(const MarkdownList& list) const {
        return list.start ? QString::number(*list.start) : "*";
    }
    QString operator()(const MarkdownListItem& item) const {
        return QString::number(item.index) + (item.isChecked ? *item.isChecked ? "[x] " : "[ ] " : " ");
    }
};

QStringList blocks(const QString& text, bool preserveSoftBreaks = true) {
    QStringList result;
    for (const auto& block : MarkdownDocument::parse(text, preserveSoftBreaks).blocks) {
        QString line;
        for (const auto& container : block.containers)
            line += std::visit(ShortContainer(), container);
        result += line + std::visit(Short(), block.content);
    }
    return result;
}

size_t heldMemory() {
#if __has_feature(address_sanitizer)
    return __sanitizer_get_current_allocated_bytes();
#else
    return mallinfo2().uordblks;
#endif
}

} // namespace

TEST(MarkdownDocument, ReadsBlocks) {
    const std::pair<QString, QStringList> cases[] = {
        {"Hello", {"Hello"}},
        {"## Plan", {"##Plan"}},
        {"```yaml extra\na: 1\n```", {"code:yaml:a: 1"}},
        {"```\n```", {"code:-:"}},
        {"> a\n>\n> b", {"> a", "> b"}},
        {"3. x\n4. y", {"30 x", "31 y"}},
        {"- [x] done\n- [ ] open", {"*0[x] done", "*1[ ] open"}},
        {"-\n- b", {"*0 ", "*1 b"}},
        {"- a\n  - b", {"*0 a", "*0 *0 b"}},
        {"a\n\n---\n\nb", {"a", "---", "b"}},
        {"<div>x</div>", {}},
        {"see ![chart](https://a.b/c.png) below", {"see", "image:chart", "below"}},
        {"look at [plan](~/notes/plan.md) now", {"look at", "file:plan=~/notes/plan.md", "now"}},
        {"Saved as [a](~/a.md), [b](~/b.md) **(new).**",
         {"Saved as", "file:a=~/a.md", "file:b=~/b.md", "<b (new).>"}},
        {"Saved as [a](~/a.md).", {"Saved as", "file:a=~/a.md"}},
        {".", {"."}},
        {"|a|b|\n|-|-|\n|[p](~/p.md)|[p](~/p.md)|", {"table:2x1", "file:p=~/p.md"}},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(blocks(text), expected) << qPrintable(text);
}

TEST(MarkdownDocument, ReadsRuns) {
    const std::pair<QString, QString> cases[] = {
        {"a **b *c*** ~~d~~ `e   f`", "a <b b ><bi c> <s d> <c e f>"},
        {"first\nsecond", "first/second"},
        {"a<br>b", "ab"},
        {"[x](javascript:alert(1)) [y](https:///) [z](HTTPS://a.b)", "x y <>https://a.b z>"},
        {"go to www.a.org now, not a.org", "go to <>http://www.a.org www.a.org> now, not a.org"},
        {"mail me@a.org.", "mail <>mailto:me@a.org me@a.org>."},
        {"`www.a.org`", "<c www.a.org>"},
        {"# ![alt](https://a.b/c.png)", "#<>https://a.b/c.png alt>"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(blocks(text), QStringList{expected}) << qPrintable(text);
    EXPECT_EQ(blocks("first\nsecond", false), QStringList{"first second"});
}

TEST(MarkdownDocument, FlattensDeepNesting) {
    const auto many = 25'000; // Longer texts aren't parsed.
    QElapsedTimer timer;
    timer.start();
    for (const auto& text :
         {QString(many, '>') + " deep", QString("- ").repeated(many) + "deep",
          QString("*a ").repeated(many) + QString("*").repeated(many), QString("[").repeated(many) + "deep",
          "~~a" + QString(" x~").repeated(many), QString("%").repeated(many) + ".",
          "https://a.b/" + QString(")").repeated(many)}) {
        const auto document = MarkdownDocument::parse(text, true);
        ASSERT_FALSE(document.blocks.empty());
        EXPECT_LE(document.blocks.back().containers.size(), 26u);
    }
    EXPECT_TRUE(MarkdownDocument::parse(QString("![[]()").repeated(many), true).blocks.empty());
    EXPECT_LT(timer.elapsed(), 10'000); // The time must not grow with the square of the length.
}

TEST(MarkdownDocument, LimitsTimeAndMemoryForMaliciousTexts) {
    const auto texts = [](qsizetype length) {
        const auto filled = [&](const QString& start, const QString& rest) {
            return start + rest.repeated((length - start.size()) / rest.size());
        };
        const auto half = [&](const QString& text) { return text.repeated(length / 2 / text.size()); };
        return QStringList{
            filled("[a]: http://a.b/" + half("u") + "\n\n", "[a] "),
            half("[a] ") + "\n\n[a]: http://a.b/" + half("u").chopped(20),
            filled("[a]: ~/a.txt \"" + half("u\n") + "\"\n\n", "[a] "),
            filled("[a]: b\n\n", "[a]"),
            filled(half("- ") + "x", "\n"),
            filled(half("1. ") + "x", "\n"),
            filled(half(">") + "x", "\ny"),
            filled({}, "[]("),
            filled({}, "[a](b"),
            filled({}, "*[]()"),
            filled({}, "_*[a](b)"),
            filled({}, "a<?a"),
            filled({}, "![a](b "),
            filled({}, "~a "),
            filled({}, "*a_"),
            filled({}, "a\n"),
            filled("|a|b|\n|-|-|\n", "|[a](~/b.c)|*a*|\n"),
        };
    };
    const auto named = [](const QString& text) {
        return (text.left(30) + "…" + text.right(10)).toStdString();
    };
    for (const auto& text : texts(100'000)) { // Longer ones aren't parsed.
        const auto before = heldMemory();
        const auto document = MarkdownDocument::parse(text, true);
        EXPECT_LT(heldMemory(), before + 20'000'000) << named(text);
    }
    // On an idle computer, each text takes half a second at most. If the time grew with the square of the
    // length, it would be minutes.
    for (const auto& text : texts(400'000)) {
        const auto start = std::clock();
        MarkdownDocument::parse(text, true);
        EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC) << named(text);
    }
}

TEST(MarkdownDocument, ReplacesMisleadingTextsOfLinks) {
    const std::pair<QString, const char*> cases[] = {
        {"[here](https://evil.example/a)", "<>https://evil.example/a here>"},
        {"[https://bank.com](https://www.bank.com/a)", "<>https://www.bank.com/a https://bank.com>"},
        {"[https://bank.com](https://evil.example/a?b)",
         "<>https://evil.example/a?b https://evil.example/a>"},
        {"[Log in at **www.bank.com**](https://evil.example)",
         "<>https://evil.example https://evil.example>"},
        {"[https://www.ba](https://evil.example)[nk.com](https://evil.example)",
         "<>https://evil.example https://evil.example>"},
        {u"[h\u200Bttps://bank.com](https://evil.example)"_qs,
         "<>https://evil.example https://evil.example>"},
        {u"[\u202Emoc.knab//:sptth](https://evil.example)"_qs,
         "<>https://evil.example https://evil.example>"},
        {"[https://bank.com](https://bank.com@evil.example)",
         "<>https://bank.com@evil.example https://evil.example>"},
        {"[maya@a.com](mailto:eve@a.com)", "<>mailto:eve@a.com eve@a.com>"},
        {"[my-bank.com](https://evil.example)", "<>https://evil.example https://evil.example>"},
        {"[bank.com/login](https://www.bank.com/a)", "<>https://www.bank.com/a bank.com/login>"},
        {"[ASP.NET](https://a.example)", "<>https://a.example ASP.NET>"},
        {"[README.md](https://a.example)", "<>https://a.example README.md>"},
        {u"[https://ba\u200D\uFE0Fnk.com](https://evil.example)"_qs,
         "<>https://evil.example https://evil.example>"},
        {u"[https://\u0939\u093F.example](https://xn--22bm.example)"_qs,
         "<>https://xn--22bm.example https://\u0939\u093F.example>"},
        {u"https://b\u0430nk.com/a"_qs, "<>https://b\u0430nk.com/a https://xn--bnk-6cd.com/a>"},
        {u"www.\u043F\u043E\u0447\u0442\u0430.com"_qs,
         "<>http://www.\u043F\u043E\u0447\u0442\u0430.com www.\u043F\u043E\u0447\u0442\u0430.com>"},
        // These look different from any ASCII name.
        {"https://træhus.dk", "<>https://træhus.dk https://træhus.dk>"},
        {"https://сос.рф", "<>https://сос.рф https://сос.рф>"},
        {"https://bank.com@evil.example/a", "<>https://bank.com@evil.example/a https://evil.example/a>"},
        {"[bank](https://evil.example/a)[.com](https://evil.example/b)",
         "<>https://evil.example/a https://evil.example/a><>https://evil.example/b https://evil.example/b>"},
        {"# ![https://bank.com](https://evil.example)", "#<>https://evil.example https://evil.example>"},
    };
    for (const auto& [text, shown] : cases)
        EXPECT_EQ(blocks(text), QStringList{shown}) << text.toStdString();
}

TEST(MarkdownDocument, ReadsLongTextsWithManyMarks) {
    QString text;
    for (int version = 0; version < 1000; ++version)
        text += QString("## [%1]\n- *Added* [a link](http://a.b/%1) and `code`\n  - **Fixed** it\n\n")
                    .arg(version);
    for (int version = 0; version < 1000; ++version)
        text += QString("[%1]: http://a.b/compare/%1\n").arg(version);
    EXPECT_EQ(blocks(text).first(), "##<>http://a.b/compare/0 0>");
}

TEST(MarkdownDocument, ShowsHugeTablesAsText) {
    const auto table = [](int columns, int rows) {
        return QString("|a").repeated(columns) + '\n' + QString("|-").repeated(columns) +
               QString("\nx").repeated(rows);
    };
    EXPECT_EQ(blocks(table(20, 500)), QStringList{"table:20x500"});
    QElapsedTimer timer;
    timer.start();
    for (const auto& text :
         {table(5000, 5000), "a|b\n-|-\n" + QString(50'000, '|'), QString("|\n-|\n").repeated(9000)})
        EXPECT_FALSE(blocks(text).first().startsWith("table"));
    EXPECT_LT(timer.elapsed(), 5000);
}

TEST(MarkdownDocument, PreviewsInOneLine) {
    const std::pair<QString, QString> cases[] = {
        {"**Done.** See the list:\n- one\n- two", "Done. See the list: one two"},
        {"```\na\nb\n```", "a b"},
        {"![](https://a.b/c.png)", "Photo"},
        {"[report](~/r.pdf)", "report"},
        {"---", "---"},
        {"a  \nb", "a b"},
        {"Two  spaces", "Two spaces"},
        {"Ferry at 9 (or 10)… who’s in?", "Ferry at 9 (or 10)… who’s in?"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(MarkdownDocument::preview(text), expected) << qPrintable(text);
}

TEST(MarkdownDocument, IsReadAloudWithoutFormatting) {
    const std::pair<QString, QString> cases[] = {
        {"You *whistled* it?", "You whistled it?"},
        {"Two trains:\n\n| Leaves | Arrives |\n|:--|--:|\n| 10:14 | 12:02 |",
         "Two trains:\nLeaves, Arrives\n10:14, 12:02"},
        {"- [x] Milk\n- [ ] Eggs\n\n  Six of them\n\n3. Bake\n   - at noon\n4. Eat",
         "Done: Milk\nNot done: Eggs\nSix of them\n3. Bake\nat noon\n4. Eat"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(MarkdownDocument::parse(text, true).spoken(), expected) << qPrintable(text);
}

TEST(MarkdownDocument, QuotesWordsBeforeCode) {
    const std::pair<QString, QString> cases[] = {
        {"This fixes it:\n```yaml\ndatabase:\n  pool: 20     # was 5\n```", "This fixes it:"},
        {"```\ndatabase:\n  pool: 20\n```", "database: pool: 20"},
        {"Look:\n```\nnever closed", "Look:"},
        {"Call `open()` twice", "Call open() twice"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(MarkdownDocument::quote(text), expected) << qPrintable(text);
}

TEST(ComputerFileReference, DetectsFilePaths) {
    const std::pair<QString, QString> accepted[] = {
        {"/Users/someone/report.pdf", "/Users/someone/report.pdf"},
        {"/Users/someone/report.pdf#L10-L20", "/Users/someone/report.pdf"},
        {"src/main.c:42:7", "src/main.c"},
        {"file:///Users/someone/My%20File.txt", "/Users/someone/My File.txt"},
        {"file://localhost/tmp/notes.md#Plan", "/tmp/notes.md"},
        {"~%2Fnotes.md", "~/notes.md"},
        {"./build", "./build"},
        {"README.MD", "README.MD"},
    };
    for (const auto& [destination, path] : accepted)
        EXPECT_EQ(ComputerFileReference::pathFrom(destination), path) << qPrintable(destination);
    for (const QString destination :
         {"", "/tmp/a%0Adate%0A", "/srv/data.csv", "/users/x/y.txt", "file://other/Users/x.txt", "notes",
          "report.pdf?raw=1", "#top", "//cdn/app.js", "https://a.b/c.html", "a%XY.txt", "a%FF.txt"})
        EXPECT_FALSE(ComputerFileReference::pathFrom(destination)) << qPrintable(destination);
}
