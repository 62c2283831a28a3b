#pragma once

#include "ChatStore.h"
#include "ViewModel.h"

/// The calls that can be started from a chat.
class ChatCalls : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, conversation)
    /// Whether the user's own agent can be called.
    DERIVED(bool, vyn)
    /// Whether the other person can be called, by voice and by video.
    DERIVED(bool, person)
    /// Whether the user isn't allowed to write in the chat.
    DERIVED(bool, restricted)

public:
    Q_INVOKABLE void start(bool video);

protected:
    void begin() override;
};
