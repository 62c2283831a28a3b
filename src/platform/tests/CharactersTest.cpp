#include "Characters.h"

#include <gtest/gtest.h>

TEST(CharactersTest, AreNeverCutInHalf) {
    const std::tuple<QString, int, QString> cases[] = {
        {"abc", 2, "ab"},           {"a👍🏽b", 2, "a👍🏽"},
        {"a👍🏽", 2, "a👍🏽"},      {"👩‍👩‍👧", 1, "👩‍👩‍👧"},
        {"e\u0301a", 1, "e\u0301"}, {"a", 0, ""}};
    for (const auto& [text, count, beginning] : cases)
        EXPECT_EQ(firstCharacters(text, count), beginning) << qPrintable(text);
}
