#pragma once

#include "Conversation.h"
#include "ProfileSubject.h"

/// The sender of a message in the chat. `subject` is empty if the sender's name isn't known.
class MessageSender : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, messageId)
    DERIVED(ProfileSubject, subject)

public:
    MessageSender();
};
