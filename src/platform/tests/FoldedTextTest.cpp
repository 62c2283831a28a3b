#include "FoldedText.h"

#include <QStringList>
#include <gtest/gtest.h>
#include <vector>

TEST(FoldedText, IsEqualForAllSpellingsOfAWord) {
    const std::vector<QStringList> same = {
        {"Işık Yılmaz", "ışık yılmaz", "isik yilmaz", "IŞIK YILMAZ"},
        {"İzmir", "izmir", "IZMIR"},
        {"Straße", "STRASSE", "STRAẞE", "strasse"},
        {"ＡＢＣ１２３", "abc123"},
        {"ｶﾞｲﾄﾞ", "ガイド"},
        {"Jörg", "jo\u0308rg", "JORG"},
        {"שָׁלוֹם", "שלום"},
        {"n’oublie", "n'oublie"},
        {"Œuvre", "oeuvre"},
        {"Łukasz Søndergård", "lukasz sondergard"},
        {"Đặng", "dang"},
        {"أحمد علي", "احمد على"},
        {"فاطمة", "فاطمه", "فـاطمـة"},
        {"می‌خواهم", "ميخواهم"},
        {"۱۴:۳۰", "१४:३०", "14:30"},
    };
    for (const auto& words : same)
        for (const auto& word : words)
            EXPECT_EQ(foldedForSearch(word), foldedForSearch(words.front())) << qPrintable(word);
    EXPECT_NE(foldedForSearch("は"), foldedForSearch("ば"));
}
