#pragma once

#include "Conversation.h"

/// The reactions to a message of the chat, for `ReactionDetails`.
class MessageReactions : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    OBSERVED(QString, messageId)
    DERIVED(QVariantList, chips)

public:
    MessageReactions();
};
