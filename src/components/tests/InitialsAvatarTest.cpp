#include "ViewTest.h"

using namespace Qt::StringLiterals;

using InitialsAvatarTest = ViewTest;

struct Name {
    const char* text;
    const char* letters;
};

class InitialsTest : public ViewTest, public testing::WithParamInterface<Name> {};

TEST_P(InitialsTest, UseTheFirstAndTheLastWord) {
    const QQuickItem* avatar =
        show(u"InitialsAvatar { text: \"%1\" }"_s.arg(QString::fromUtf8(GetParam().text)));
    EXPECT_EQ(avatar->property("letters"), QString::fromUtf8(GetParam().letters));
}

INSTANTIATE_TEST_SUITE_P(Names, InitialsTest,
                         testing::Values(Name{"Vela Orn", "VO"}, Name{"vela", "V"},
                                         Name{"Vela Tam Orn", "VO"}, Name{"", "?"},
                                         Name{"Ria (Berlin) -", "RB"}, Name{"“vela”", "V"}, Name{"...", "."},
                                         Name{"élan 👩🏽‍🚀", "É👩🏽‍🚀"}));

TEST_F(InitialsAvatarTest, TheColourOfANameIgnoresItsCase) {
    QQuickItem* avatar = show(u"InitialsAvatar { text: \"VELA\" }"_s);
    const QVariant color = avatar->property("discColor");
    avatar->setProperty("text", u"vela"_s);
    EXPECT_EQ(avatar->property("discColor"), color);
}
