#pragma once

#include "Conversation.h"
#include "ViewModel.h"

class TranscriptState;

/// The model of `JumpControls`.
class JumpControlsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // These are set once.
    OBSERVED(Conversation*, conversation)
    OBSERVED(TranscriptState*, timeline)
    /// The chat has a window of its own. Only the main window offers jumps to mentions.
    OBSERVED(bool, ownWindow)

    /// The number of messages that mention the user and haven't been visited yet.
    DERIVED(int, mentions)
    DERIVED(int, unreadCount)

public:
    Q_INVOKABLE void showNextMention();
    Q_INVOKABLE void dismissMentions();
    Q_INVOKABLE void showLatest();

protected:
    void begin() override;
};
