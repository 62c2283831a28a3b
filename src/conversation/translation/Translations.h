#pragma once

#include "Conversation.h"

/// What the translation below a message offers.
class Translations : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE void translate(Conversation* room, const QString& message) const;
    Q_INVOKABLE void hide(Conversation* room, const QString& message) const;
    /// The message is the newest one in the chat.
    Q_INVOKABLE bool isOfLast(Conversation* room, const QString& message) const;
};
