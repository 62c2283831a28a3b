#pragma once

#include "ChatStore.h"
#include "ViewModel.h"

/// Tells the chats of an account that one has a window of its own, and whether that is in front.
class ChatWindowModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // The first two are set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, room)
    OBSERVED(bool, active)
    /// For the desktop's list of windows.
    DERIVED(QString, title)

public:
    Q_INVOKABLE void close();

protected:
    void begin() override;

private:
    void claim();

    QPropertyNotifier activeChange;
};
