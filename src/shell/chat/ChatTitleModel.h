#pragma once

#include "Conversation.h"
#include "ProfileSubject.h"
#include "ViewModel.h"

/// The texts in the title of a chat.
class ChatTitleModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    DERIVED(Chat, chat)
    /// For the profile card.
    DERIVED(ProfileSubject, subject)
    DERIVED(QString, name)
    /// The number of members as text; empty if the chat isn't a group or the number isn't known.
    DERIVED(QString, members)
    DERIVED(bool, muted)

protected:
    void begin() override;
};
