#pragma once

#include "Conversation.h"
#include "ProfileSubject.h"

/// What the title of a chat says.
class ChatTitleModel : public QObject {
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

public:
    ChatTitleModel();
};
