#pragma once

#include "ChatStore.h"
#include "ViewModel.h"

/// Which calls one can make from a chat.
class ChatCalls : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both stay as they are.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, room)
    /// With the user's own agent.
    DERIVED(bool, vyn)
    /// With the other person, by voice and by video.
    DERIVED(bool, person)
    /// The user may not write in the chat.
    DERIVED(bool, restricted)

public:
    Q_INVOKABLE void start(bool video);

protected:
    void begin() override;
};
