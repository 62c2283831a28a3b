#pragma once

#include "Conversation.h"

/// Lets views add and remove reactions.
class Reactions : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// Adds the user's reaction to a message, or removes it.
    Q_INVOKABLE void toggle(Conversation* conversation, const QString& message, const QString& emoji) const;
};
