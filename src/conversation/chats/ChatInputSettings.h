#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>
#include <vector>

/// What the user wants to see around the place where messages are written. All chats follow it.
class ChatInputSettings : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// Without the button Return sends; with it Return begins a new line.
    OBSERVED(bool, showSendButton)
    OBSERVED(bool, showScrollButton)

public:
    ChatInputSettings();

private:
    void keep(QProperty<bool>& setting, const QString& key, bool usual);

    std::vector<QPropertyNotifier> changes;
};
