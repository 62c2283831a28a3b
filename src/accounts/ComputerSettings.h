#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// The saved settings of this computer, which are the same for all accounts.
class ComputerSettings : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// For new messages, unless their chat is muted.
    OBSERVED(bool, showNotifications)
    OBSERVED(bool, playSounds)
    /// The icon in the desktop's panel.
    OBSERVED(bool, showTrayIcon)
    /// Without this button, Return sends the message. With it, Return begins a new line.
    OBSERVED(bool, showSendButton)
    OBSERVED(bool, showScrollButton)
    /// The font size of messages, in pixels.
    OBSERVED(int, messageSize)

public:
    ComputerSettings();

private:
    template <class Value>
    void bindSetting(ObservedValue<Value>& setting, const QString& key, Value defaultValue);
};
