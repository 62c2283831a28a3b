#pragma once

#include "Conversation.h"
#include "ProfileSubject.h"
#include "ViewModel.h"

/// What the title of a chat says.
class ChatTitleModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    DERIVED(Chat, chat)
    /// For the profile card.
    DERIVED(ProfileSubject, subject)
    DERIVED(QString, name)
    /// How many members a group has; empty for other chats and while it isn't known.
    DERIVED(QString, members)
    DERIVED(bool, muted)

protected:
    void begin() override;
};
