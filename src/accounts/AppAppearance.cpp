#include "AppAppearance.h"

#include "AccountSettings.h"
#include "KeyValueStore.h"

#include <algorithm>

namespace {

const QString modeKey = AccountSettings::themeKey;
const QString bubbleKey = "app.chat.message_bubble_color";
const QString inkKey = "app.chat.text_color";
const QString avatarsKey = "app.chat.show_avatars";
const QString signedOutKey = "appearance";
const QString lastModeKey = "lastAppearance";

const QStringList modes = AccountSettings::themes;
const QStringList bubbles = {"blue", "green"};
const QStringList inks = {"automatic", "white", "black"};

/// Returns the index of a value among its choices, or 0 for unknown values.
int choice(const QStringList& choices, const QString& value) {
    return std::max(0, int(choices.indexOf(value)));
}

int storedMode(const QString& key) {
    return choice(modes, KeyValueStore::standard().value<QString>(key).value_or(QString()));
}

} // namespace

AppAppearance::AppAppearance(Session session)
    : SessionPart(std::move(session))
    , settings(this->session.get<AccountSettings>()) {
    if (settings.value(modeKey).isEmpty())
        settings.setUntilSynced({{modeKey, modes[storedMode(signedOutKey)]}});
    mode.setBinding([this] { return Mode(choice(modes, settings.value(modeKey))); });
    bubble.setBinding([this] { return Bubble(choice(bubbles, settings.value(bubbleKey))); });
    ink.setBinding([this] { return Ink(choice(inks, settings.value(inkKey))); });
    avatars.setBinding([this] { return settings.value(avatarsKey) != u"off"; });
    rememberMode();
    mode.onChange(this, &AppAppearance::rememberMode);
}

AppAppearance::Mode AppAppearance::lastMode() {
    return Mode(storedMode(lastModeKey));
}

void AppAppearance::rememberMode() const {
    if (!session.account.id.isEmpty() && session.isCurrent() && lastMode() != mode)
        KeyValueStore::standard().setValue(lastModeKey, modes[mode]);
}

void AppAppearance::choose(Mode chosen) {
    if (session.account.id.isEmpty()) {
        settings.setUntilSynced({{modeKey, modes[chosen]}});
        KeyValueStore::standard().setValue(signedOutKey, modes[chosen]);
    } else if (mode != chosen || settings.isUnconfirmed()) {
        settings.set({{modeKey, modes[chosen]}});
    }
}

void AppAppearance::chooseBubble(Bubble chosen) {
    if (bubble != chosen)
        settings.set({{bubbleKey, bubbles[chosen]}, {inkKey, inks[Automatic]}});
}

void AppAppearance::chooseInk(Ink chosen) {
    settings.set({{inkKey, inks[chosen]}});
}

void AppAppearance::showAvatars(bool shown) {
    settings.set({{avatarsKey, shown ? "on" : "off"}});
}

void AppAppearance::resetChatTheme() {
    settings.set({{bubbleKey, bubbles[Blue]}, {inkKey, inks[Automatic]}, {avatarsKey, "on"}});
}

#include "moc_AppAppearance.cpp"
