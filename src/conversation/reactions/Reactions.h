#pragma once

#include "Conversation.h"

/// What a click on an emoji does.
class Reactions : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// Reacts to a message, or takes that back.
    Q_INVOKABLE void toggle(Conversation* room, const QString& message, const QString& emoji) const;
};
