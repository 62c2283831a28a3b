#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>
#include <vector>

/// What the person has chosen for this computer, whoever is signed in. It outlives the program.
class ComputerSettings : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// Of new messages, unless their chat is muted.
    OBSERVED(bool, showNotifications)
    OBSERVED(bool, playSounds)
    /// In the desktop's panel.
    OBSERVED(bool, showTrayIcon)
    /// Without the button Return sends; with it Return begins a new line.
    OBSERVED(bool, showSendButton)
    OBSERVED(bool, showScrollButton)
    /// How large messages are written, in pixels.
    OBSERVED(int, messageSize)

public:
    ComputerSettings();

private:
    template <class Value>
    void keep(QProperty<Value>& setting, const QString& key, Value usual);

    std::vector<QPropertyNotifier> changes;
};
