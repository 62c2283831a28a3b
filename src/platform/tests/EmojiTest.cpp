#include "Emoji.h"

#include <gtest/gtest.h>

TEST(Emoji, IsDistinguishedFromText) {
    for (const auto* text :
         {"👍", "❤️", "❤", "😮‍💨", "😮💨", "👩🏻‍❤️‍💋‍👩🏿",
          "👨‍👩‍👧‍👦", "🇳🇴", "🏴󠁧󠁢󠁥󠁮󠁧󠁿", "1️⃣", "#⃣", "‼️", "ℹ️", "☕"})
        EXPECT_TRUE(isEmoji(text)) << text;
    for (const auto* text :
         {"", "a", "1", "Elis has agreed", "👍 yes", "👍👍", "🇳🇴🇸🇪", "👍‍👍‍👍‍👍‍👍",
          "a\u20e3", "a\ufe0f", "\u200d", "﷽", "👍\u202e", "👍\n"})
        EXPECT_FALSE(isEmoji(text)) << text;
    EXPECT_FALSE(isEmoji("👍" + QString("🏽").repeated(1000)));
}
