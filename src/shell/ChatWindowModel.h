#pragma once

#include "ChatStore.h"
#include "ViewModel.h"

/// Tells the chat store that a chat has a window of its own, and whether that window is active.
class ChatWindowModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // `store` and `conversation` are set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, conversation)
    OBSERVED(bool, active)
    /// Shown in the desktop's list of windows.
    DERIVED(QString, title)

public:
    Q_INVOKABLE void close();

protected:
    void begin() override;

private:
    void updateFrontConversation();
};
