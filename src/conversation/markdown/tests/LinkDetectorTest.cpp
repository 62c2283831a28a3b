#include "LinkDetector.h"

#include "MarkdownDocument.h"

#include <gtest/gtest.h>

namespace {

/// The addresses that open when the text of a message is clicked.
QStringList linksShown(const QString& text) {
    QStringList links;
    for (const auto& block : MarkdownDocument::parse(text, true).blocks)
        if (const auto* const paragraph = std::get_if<MarkdownParagraph>(&block.content))
            for (const auto& run : paragraph->runs)
                if (run.link)
                    links += run.link->toString(QUrl::FullyEncoded);
    return links;
}

} // namespace

TEST(LinkDetectorTest, LinksOfATextInOrder) {
    struct Case {
        const char* text;
        QStringList links;
    };
    const std::vector<Case> cases = {
        {"See https://a.example/b?c=d#e, then HTTP://B.example.",
         {"https://a.example/b?c=d#e", "http://b.example"}},
        {"www.a.example and bo@a.example", {"http://www.a.example", "mailto:bo@a.example"}},
        {"(https://a.example/b) https://a.example/Go_(game) <https://a.example>",
         {"https://a.example/b", "https://a.example/Go_(game)", "https://a.example"}},
        {"https://bo:secret@a.example/x", {"https://bo:secret@a.example/x"}},
        {"file.txt a.example xhttps://a.example https:// www. www... (www.) @a", {}},
        {"https://a.example/x\nhttps://a.example/y", {"https://a.example/x", "https://a.example/y"}},

        // Emphasis marks belong to an address, unless the emphasis begins before it.
        {"**https://a.example/x** \"https://a.example/y\"", {"https://a.example/x", "https://a.example/y"}},
        {"https://a.example/app__init__.py https://a.example/src/__tests__",
         {"https://a.example/app__init__.py", "https://a.example/src/__tests__"}},
        {"https://a.example/_foo_bar_ https://a.example/~bo/*/x_",
         {"https://a.example/_foo_bar_", "https://a.example/~bo/*/x_"}},
        {"_Look: https://a.example/_x_y_, ~~https://a.example/y~~ **at** https://a.example/**",
         {"https://a.example/_x_y", "https://a.example/y", "https://a.example/**"}},
        {"**https://a.example/x**是", {"https://a.example/x"}},
        {"__https://a.example/b_c__", {"https://a.example/b_c"}},

        // Scripts that append words to an address, or have their own punctuation.
        {"看https://a.example/书。好", {"https://a.example/%E4%B9%A6"}},
        {"ב-https://a.example/path וhttps://a.example/x", {"https://a.example/path", "https://a.example/x"}},
        {"https://a.example/a، ثم https://a.example/b؟ https://a.example؛",
         {"https://a.example/a", "https://a.example/b", "https://a.example"}},
        {"https://a.example/c। https://a.example/d۔", {"https://a.example/c", "https://a.example/d"}},
        {"https://a.example에서 https://a.example:80과 https://한국.example/한국　www.a.example를",
         {"https://a.example", "https://a.example:80", "https://xn--3e0b707e.example/%ED%95%9C%EA%B5%AD",
          "http://www.a.example"}},
        {"\u202bhttps://a.example/a\u200f", {"https://a.example/a"}},

        // A part of a mail address could be the address of another person.
        {"jörg.müller@example.com, jo\u0308rg@example.com",
         {"mailto:j%C3%B6rg.m%C3%BCller@example.com", "mailto:jo%CC%88rg@example.com"}},
        {"info@shop.müller.example", {"mailto:info@shop.m%C3%BCller.example"}},
        {"info@a.example.भारत", {}},
        {"ל-bo@a.example או לbo@a.example, 请写信给bo@a.example谢谢",
         {"mailto:bo@a.example", "mailto:bo@a.example", "mailto:bo@a.example"}},
        {"bo@a.example으로", {"mailto:bo@a.example"}},
    };
    for (const auto& [text, expected] : cases) {
        QStringList links;
        for (const auto& link : detectLinks(text))
            links += link.url.toString(QUrl::FullyEncoded);
        EXPECT_EQ(links, expected) << text;
        EXPECT_EQ(linksShown(text), expected) << text;
    }
}

TEST(LinkDetectorTest, IsFastForLongTexts) {
    EXPECT_TRUE(detectLinks(QString("a.").repeated(100'000) + '@').empty());
    EXPECT_TRUE(detectLinks(QString("--a").repeated(100'000)).empty());
    EXPECT_EQ(detectLinks("https://a.example/" + QString("(").repeated(100'000)).size(), 1);
    EXPECT_EQ(detectLinks("_a https://a.example/" + QString("_").repeated(100'000) + 'a').size(), 1);
}
