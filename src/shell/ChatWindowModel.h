#pragma once

#include "ChatStore.h"

/// Tells the chats of an account that one has a window of its own, and whether that is in front.
class ChatWindowModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    // The first two are set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, room)
    OBSERVED(bool, active)
    /// For the desktop's list of windows.
    DERIVED(QString, title)

public:
    ChatWindowModel();

    Q_INVOKABLE void close();

private:
    void claim();

    QPropertyNotifier activeChange;
};
