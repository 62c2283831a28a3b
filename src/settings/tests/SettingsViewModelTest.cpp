#include "SettingsViewModel.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

using Settings = SettingsViewModel;

TEST(SettingsViewModelTest, FindsPagesThatTellOfEveryWord) {
    EXPECT_EQ(Settings::matching("").size(), 9u);
    EXPECT_THAT(Settings::matching("dark"), ElementsAre(Settings::Appearance));
    EXPECT_THAT(Settings::matching("CHAT"),
                ElementsAre(Settings::Chats, Settings::General, Settings::Storage, Settings::Shortcuts));
    EXPECT_THAT(Settings::matching("read  receipts"), ElementsAre(Settings::Privacy, Settings::Chats));
    EXPECT_THAT(Settings::matching("sound alerts"), ElementsAre(Settings::General));
    EXPECT_THAT(Settings::matching("settings"), ElementsAre(Settings::Shortcuts));
    EXPECT_THAT(Settings::matching("return"), ElementsAre(Settings::Shortcuts, Settings::Chats));
    EXPECT_THAT(Settings::matching("background"), ElementsAre(Settings::Chats, Settings::General));
    EXPECT_THAT(Settings::matching("dárk"), IsEmpty());
}

TEST(SettingsViewModelTest, ASearchLastsUntilAPageIsChosen) {
    Settings settings;
    settings.open("appearance");
    settings.search = "remind";
    EXPECT_EQ(settings.shown, Settings::Reminders);
    settings.search = "xylophone";
    EXPECT_EQ(settings.shown, -1);
    settings.search = "  ";
    EXPECT_EQ(settings.shown, Settings::Appearance);
    EXPECT_EQ(settings.pages.count, 9);

    settings.search = "chat";
    settings.open("nowhere");
    EXPECT_EQ(settings.search.value(), "chat");
    settings.open("appearance");
    EXPECT_EQ(settings.search.value(), "");
    EXPECT_EQ(settings.shown, Settings::Appearance);
}
