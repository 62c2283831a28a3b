#include "ComputerSettings.h"

#include "KeyValueStore.h"

ComputerSettings::ComputerSettings() {
    bindSetting(showNotifications, "chatNotifications", true);
    bindSetting(playSounds, "chatSound", true);
    bindSetting(showTrayIcon, "showInMenuBar", false);
    bindSetting(showSendButton, "chat_show_send_button", true);
    bindSetting(showScrollButton, "chat_show_scroll_to_bottom_button", false);
    bindSetting(messageSize, "messageSize", 14);
}

template <class Value>
void ComputerSettings::bindSetting(ObservedValue<Value>& setting, const QString& key, Value defaultValue) {
    setting = KeyValueStore::standard().value<Value>(key).value_or(defaultValue);
    setting.onChange(this, [&setting, key] { KeyValueStore::standard().setValue(key, setting.value()); });
}

#include "moc_ComputerSettings.cpp"
