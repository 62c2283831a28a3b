#pragma once

#include "Conversation.h"
#include "ProfileSubject.h"

/// Who wrote a message of the chat. Without a name there is nothing to tell of them.
class MessageSender : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    OBSERVED(QString, messageId)
    DERIVED(ProfileSubject, subject)

public:
    MessageSender();
};
