#include "SettingsViewModel.h"

#include "KeyboardShortcuts.h"

#include <QMetaEnum>
#include <algorithm>

namespace {

using Page = SettingsViewModel::Page;

struct Description {
    Page page;
    const char* title;
    const char* icon;
    const char* headings;
    /// Other words on the page, for the search.
    const char* keywords;
    /// Shown instead of the page if no account is signed in; null if the page doesn't need one.
    const char* invitation = nullptr;
};

const auto& descriptions() {
    static const std::vector<Description> all{
        {Page::General, QT_TRANSLATE_NOOP("SettingsViewModel", "General"), "vyn-symbol-gear",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Notifications Calls on this computer Software updates"),
         QT_TRANSLATE_NOOP(
             "SettingsViewModel",
             "startup start in background open at login show tray icon mute all account feed likes "
             "mentions comments voice and video with people voice with your vyn show chat play a sound "
             "alerts vyn os version build automatic "
             "check for updates")},
        {Page::Appearance, QT_TRANSLATE_NOOP("SettingsViewModel", "Appearance"), "vyn-symbol-circle-half",
         QT_TRANSLATE_NOOP("SettingsViewModel", "App theme"),
         QT_TRANSLATE_NOOP("SettingsViewModel",
                           "system light dark message text color size show avatars in DMs")},
        {Page::Privacy, QT_TRANSLATE_NOOP("SettingsViewModel", "Privacy"), "vyn-symbol-lock",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Show Online Status Show Last Seen Send Read Receipts"),
         QT_TRANSLATE_NOOP(
             "SettingsViewModel",
             "Data Controls Improve Vyn OS for Everyone Export Data model training download presence "
             "who can find my profile who can find me by phone number private contacts everyone discovery"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "Sign in to manage privacy.")},
        {Page::Permissions, QT_TRANSLATE_NOOP("SettingsViewModel", "Permissions"), "vyn-symbol-hand",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Attachments Calls and messages"),
         QT_TRANSLATE_NOOP("SettingsViewModel",
                           "files folders photos video screen recording camera microphone access "
                           "notifications")},
        {Page::Connectors, QT_TRANSLATE_NOOP("SettingsViewModel", "Connectors"), "vyn-symbol-grid",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Connected Available"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "services integrations linked accounts")},
        {Page::Credits, QT_TRANSLATE_NOOP("SettingsViewModel", "Credits and usage"), "creditcard",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Credits Usage"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "balance credit pack transactions daily free pricing plans"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "Sign in to view credits.")},
        {Page::Vault, QT_TRANSLATE_NOOP("SettingsViewModel", "Vault"), "vyn-symbol-key-square",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Logins Cards"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "personal information passwords payment")},
        {Page::Reminders, QT_TRANSLATE_NOOP("SettingsViewModel", "Reminders"), "vyn-symbol-clock",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Upcoming Earlier"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "remind me scheduled"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "Sign in to view reminders.")},
        {Page::Storage, QT_TRANSLATE_NOOP("SettingsViewModel", "Storage"), "vyn-symbol-layers-three",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Cache"),
         QT_TRANSLATE_NOOP("SettingsViewModel",
                           "clear downloads disk space photos videos voice messages audio files chat data"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "Sign in to manage storage.")},
        {Page::Shortcuts, QT_TRANSLATE_NOOP("SettingsViewModel", "Keyboard shortcuts"), "vyn-symbol-keyboard",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Navigation"),
         QT_TRANSLATE_NOOP("SettingsViewModel", "System-wide Ask Vyn from anywhere Confirm mention return")},
        {Page::Chats, QT_TRANSLATE_NOOP("SettingsViewModel", "Chats"), "vyn-symbol-message",
         QT_TRANSLATE_NOOP("SettingsViewModel", "Features Chat theme Background Messaging"),
         QT_TRANSLATE_NOOP(
             "SettingsViewModel",
             "message preview bubble color blue green text automatic white black size small default "
             "large show avatars in DMs reset wallpaper photos send button return scroll to bottom "
             "scroll-to-bottom jump latest privacy online status last seen read receipts voice and video "
             "with people voice with your vyn calls")}};
    return all;
}

const Description& descriptionOf(Page page) {
    return *std::ranges::find(descriptions(), page, &Description::page);
}

/// The search also finds the English texts, because guides use them.
QString inBothLanguages(const char* text) {
    return QString::fromUtf8(text) + ' ' + SettingsViewModel::tr(text);
}

QString headingsOf(const Description& page) {
    return inBothLanguages(page.title) + ' ' + inBothLanguages(page.headings);
}

QString searchTextOf(const Description& page) {
    auto text = headingsOf(page) + ' ' + inBothLanguages(page.keywords);
    if (page.page == Page::Shortcuts)
        for (const auto& list : {KeyboardShortcuts::navigation(), KeyboardShortcuts::chats()})
            for (const auto& shortcut : list)
                text += ' ' + shortcut.title;
    return text;
}

} // namespace

SettingsViewModel::SettingsViewModel() {
    searching.setBinding([this] { return !search.value().trimmed().isEmpty(); });
    search.onChange(this, &SettingsViewModel::update);
    update();
}

std::vector<Page> SettingsViewModel::matching(const QString& text) {
    const auto words = text.simplified().split(' ', Qt::SkipEmptyParts);
    std::vector<Page> found;
    for (const auto& page : descriptions()) {
        const auto searched = searchTextOf(page);
        if (std::ranges::all_of(
                words, [&](const QString& word) { return searched.contains(word, Qt::CaseInsensitive); }))
            found.push_back(page.page);
    }
    if (!words.isEmpty())
        std::ranges::stable_partition(found, [&](Page page) {
            return headingsOf(descriptionOf(page)).contains(words.first(), Qt::CaseInsensitive);
        });
    return found;
}

void SettingsViewModel::update() {
    const auto found = matching(search);
    std::vector<Row> rows;
    for (const auto page : found) {
        const auto& description = descriptionOf(page);
        rows.push_back({.page = page, .title = tr(description.title), .icon = description.icon});
    }
    pages.set(std::move(rows));
    const int next = !searching ? selection : found.empty() ? -1 : found.front();
    const auto* const description = next < 0 ? nullptr : &descriptionOf(Page(next));
    title = description ? tr(description->title) : QString();
    invitation = description && description->invitation ? tr(description->invitation) : QString();
    // Set this last, because the view immediately creates the page.
    shown = next;
}

void SettingsViewModel::choose(int page) {
    selection = Page(page);
    search = QString();
    update();
}

void SettingsViewModel::open(const QString& name) {
    const auto pages = QMetaEnum::fromType<Page>();
    for (int index = 0; index < pages.keyCount(); ++index)
        if (name.compare(QLatin1String(pages.key(index)), Qt::CaseInsensitive) == 0)
            choose(pages.value(index));
}

#include "moc_SettingsViewModel.cpp"
