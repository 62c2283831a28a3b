#include "ComputerSettings.h"

#include "KeyValueStore.h"

ComputerSettings::ComputerSettings() {
    keep(showNotifications, "chatNotifications", true);
    keep(playSounds, "chatSound", true);
    keep(showTrayIcon, "showInMenuBar", false);
    keep(showSendButton, "chat_show_send_button", true);
    keep(showScrollButton, "chat_show_scroll_to_bottom_button", false);
    keep(messageSize, "messageSize", 14);
}

template <class Value>
void ComputerSettings::keep(QProperty<Value>& setting, const QString& key, Value usual) {
    setting = KeyValueStore::standard().value<Value>(key).value_or(usual);
    changes.push_back(
        setting.addNotifier([&setting, key] { KeyValueStore::standard().setValue(key, setting.value()); }));
}

#include "moc_ComputerSettings.cpp"
