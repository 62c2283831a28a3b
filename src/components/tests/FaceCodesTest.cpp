#include "FaceCodes.h"

#include <gtest/gtest.h>

TEST(FaceCodes, AreReplacedExceptInCodeAndLinks) {
    const std::pair<const char*, const char*> texts[] = {
        {"Hi [party]!", "Hi 🎉!"},
        {"[heart][yes]", "❤️✅"},
        {"[unknown] [Party] [par\nty]", "[unknown] [Party] [par\nty]"},
        {"[[no]]", "[❌]"},
        {"`[no]` [no]", "`[no]` ❌"},
        {"`[no] and [no]", "`[no] and [no]"},
        {"[a `b] [no]` [no]", "[a `b] [no]` ❌"},
        {"https://a.example/[no] [no]", "https://a.example/[no] ❌"},
        {"https://a.example/\u3000[no]", "https://a.example/\u3000❌"},
        {"[see [no]](https://a.example) [no]", "[see [no]](https://a.example) ❌"},
        {"[a](b) [no](", "[a](b) ❌("},
    };
    for (const auto& [text, plain] : texts) {
        const auto shown = FaceCodes::shown(text);
        EXPECT_EQ(FaceCodes::plain(shown), plain);
        EXPECT_EQ(FaceCodes::written(shown), text);
    }
}

TEST(FaceCodes, MapPositionsBetweenShownAndWrittenText) {
    const auto shown = FaceCodes::shown("a [yes] b");
    EXPECT_EQ(shown.size(), 5);
    const std::pair<int, int> places[] = {{0, 0}, {2, 2}, {3, 7}, {5, 9}};
    for (const auto& [place, written] : places) {
        EXPECT_EQ(FaceCodes::writtenPlace(shown, place), written);
        EXPECT_EQ(FaceCodes::shownPlace(shown, written), place);
    }
    EXPECT_EQ(FaceCodes::shownPlace(shown, 4), 2);
}
