#pragma once

#include "Conversation.h"
#include "ViewModel.h"

class TranscriptState;

/// Where the buttons over a transcript lead.
class JumpControlsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // They stay as they are.
    OBSERVED(Conversation*, room)
    OBSERVED(TranscriptState*, timeline)
    /// Only the main window leads through the mentions.
    OBSERVED(bool, ownWindow)

    /// How many messages that mention the user are left to visit.
    DERIVED(int, mentions)
    DERIVED(int, unreadCount)

public:
    Q_INVOKABLE void showNextMention();
    Q_INVOKABLE void dismissMentions();
    Q_INVOKABLE void showLatest();

protected:
    void begin() override;
};
