#include "LinkDetector.h"

#include <gtest/gtest.h>

TEST(LinkDetectorTest, linksOfATextInOrder) {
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
        {"看https://a.example/书。好", {"https://a.example/%E4%B9%A6"}},
        {"**https://a.example/x** \"https://a.example/y\"", {"https://a.example/x", "https://a.example/y"}},
        {"https://bo:secret@a.example/x", {"https://bo:secret@a.example/x"}},
        {"file.txt a.example xhttps://a.example https:// www. www... (www.) @a", {}},
    };
    for (const auto& [text, expected] : cases) {
        QStringList links;
        for (const auto& link : detectLinks(text)) {
            links += link.url.toString(QUrl::FullyEncoded);
            EXPECT_FALSE(QString(text).mid(link.start, link.length).contains(' '));
        }
        EXPECT_EQ(links, expected) << text;
    }
}

TEST(LinkDetectorTest, aLongTextTakesNoLongTime) {
    EXPECT_TRUE(detectLinks(QString("a.").repeated(100'000) + '@').empty());
    EXPECT_EQ(detectLinks("https://a.example/" + QString("(").repeated(100'000)).size(), 1);
}
