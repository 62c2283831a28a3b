#include "ChatInputSettings.h"

#include "Defaults.h"

ChatInputSettings::ChatInputSettings() {
    keep(showSendButton, QStringLiteral("chat_show_send_button"), true);
    keep(showScrollButton, QStringLiteral("chat_show_scroll_to_bottom_button"), false);
}

void ChatInputSettings::keep(QProperty<bool>& setting, const QString& key, bool usual) {
    setting = Defaults::standard().value<bool>(key).value_or(usual);
    changes.push_back(
        setting.addNotifier([&setting, key] { Defaults::standard().setValue(key, setting.value()); }));
}

#include "moc_ChatInputSettings.cpp"
