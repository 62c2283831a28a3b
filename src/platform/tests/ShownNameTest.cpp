#include "ShownName.h"

#include <gtest/gtest.h>

TEST(ShownName, CannotAffectTheTextBesideIt) {
    const std::pair<QString, QString> cases[] = {
        {u"Kim Lee"_qs, u"Kim Lee"_qs},
        {u"x\u202Efdp.exe"_qs, u"xfdp.exe"_qs},
        {u"\u2067Kim\u2069"_qs, u"Kim"_qs},
        {u"\u200Fשלום (1)\u200F.txt\u200F"_qs, u"שלום (1)\u200F.txt"_qs},
        {u"Kim\r\nPassword:\u2028secret"_qs, u"Kim Password: secret"_qs},
        {u"photo.jpg                    .exe"_qs, u"photo.jpg .exe"_qs},
        {u"a\0b\x1B[31m\x7F\u0085"_qs, u"ab[31m"_qs},
        {u"Ad\u200Bmin\uFEFF"_qs, u"Admin"_qs},
        {u"Tom\u00ADás\u034F"_qs, u"Tomás"_qs},
        {u"\u3164\u2800\uFFA0"_qs, QString()},
        // The joiners in a family and in a Persian word, and the tags in a flag.
        {u"👨‍👩‍👧 می‌خواهم 🏴󠁧󠁢󠁥󠁮󠁧󠁿"_qs,
         u"👨‍👩‍👧 می‌خواهم 🏴󠁧󠁢󠁥󠁮󠁧󠁿"_qs},
        {u" \t\u00A0\u202E\n"_qs, QString()},
        {QString(), QString()},
    };
    for (const auto& [name, shown] : cases)
        EXPECT_EQ(shownName(name), shown) << name.toStdString();
}

TEST(ShownName, HasALimitedLength) {
    EXPECT_EQ(shownName(u"😀"_qs.repeated(1000)), u"😀"_qs.repeated(127) + u'…');
}
