#include "SettingsViewModel.h"

#include <QMetaEnum>
#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

using Settings = SettingsViewModel;

namespace {

const int pageCount = QMetaEnum::fromType<Settings::Page>().keyCount();

} // namespace

TEST(SettingsViewModelTest, FindsPagesThatContainAllWords) {
    EXPECT_EQ(Settings::matching("").size(), size_t(pageCount));
    EXPECT_THAT(Settings::matching("dark"), ElementsAre(Settings::Appearance));
    EXPECT_THAT(Settings::matching("CHAT"),
                ElementsAre(Settings::Chats, Settings::General, Settings::Storage, Settings::Shortcuts));
    EXPECT_THAT(Settings::matching("read  receipts"), ElementsAre(Settings::Privacy, Settings::Chats));
    EXPECT_THAT(Settings::matching("sound alerts"), ElementsAre(Settings::General));
    EXPECT_THAT(Settings::matching("settings"), ElementsAre(Settings::Shortcuts));
    EXPECT_THAT(Settings::matching("return"), ElementsAre(Settings::Shortcuts, Settings::Chats));
    EXPECT_THAT(Settings::matching("system"), ElementsAre(Settings::Appearance, Settings::Shortcuts));
    EXPECT_THAT(Settings::matching("people"), ElementsAre(Settings::General, Settings::Chats));
    EXPECT_THAT(Settings::matching("background"), ElementsAre(Settings::Chats, Settings::General));
    EXPECT_THAT(Settings::matching("dárk"), IsEmpty());
}

TEST(SettingsViewModelTest, EveryWordOfAPageFindsIt) {
    const std::pair<Settings::Page, QString> pages[] = {
        {Settings::General, "General Notifications Software updates startup start in background open at "
                            "login show tray icon mute "
                            "all account feed likes mentions comments chat play a sound alerts version build "
                            "automatic check for"},
        {Settings::Appearance, "Appearance App theme system light dark"},
        {Settings::Privacy,
         "Privacy Show Online Status Last Seen Send Read Receipts Data Controls Improve Vyn OS for Everyone "
         "Export model training download presence find profile private contacts phone number discovery"},
        {Settings::Permissions,
         "Permissions Attachments Calls and messages files folders photos video screen "
         "recording camera microphone access notifications"},
        {Settings::Credits, "Credits and usage balance credit pack transactions daily free pricing plans"},
        {Settings::Vault, "Vault Logins Cards personal information passwords payment"},
        {Settings::Reminders, "Reminders Upcoming Earlier remind me scheduled"},
        {Settings::Storage,
         "Storage Cache clear downloads disk space photos videos voice messages audio files "
         "chat data"},
        {Settings::Shortcuts,
         "Keyboard shortcuts System-wide Ask Vyn from anywhere Navigation Confirm mention Open Settings Show "
         "Chats Contacts Saves Search "
         "sidebar "
         "Refresh Go back forward New chat Previous Next unread Find in Info Send message line return"},
        {Settings::Chats,
         "Chats Features theme Background Messaging message preview bubble color blue green text automatic "
         "white black size small default large show avatars in DMs reset wallpaper photos send button return "
         "scroll to bottom scroll-to-bottom jump latest privacy online status last seen read receipts"}};
    for (const auto& [page, words] : pages)
        for (const auto& word : words.split(' '))
            EXPECT_THAT(Settings::matching(word), Contains(page)) << word.toStdString();
}

TEST(SettingsViewModelTest, SelectingAPageEndsTheSearch) {
    Settings settings;
    settings.open("appearance");
    settings.search = "remind";
    EXPECT_EQ(settings.shown, Settings::Reminders);
    settings.search = "xylophone";
    EXPECT_EQ(settings.shown, -1);
    settings.search = "  ";
    EXPECT_EQ(settings.shown, Settings::Appearance);
    EXPECT_EQ(settings.pages.count, pageCount);

    settings.search = "chat";
    settings.open("nowhere");
    EXPECT_EQ(settings.search.value(), "chat");
    settings.open("appearance");
    EXPECT_EQ(settings.search.value(), "");
    EXPECT_EQ(settings.shown, Settings::Appearance);
}
