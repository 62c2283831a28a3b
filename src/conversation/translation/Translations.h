#pragma once

#include "Conversation.h"

/// The actions of the translation below a message.
class Translations : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE void translate(Conversation* conversation, const QString& message) const;
    Q_INVOKABLE void hide(Conversation* conversation, const QString& message) const;
    /// Returns whether the message is the newest one in the chat.
    Q_INVOKABLE bool isOfLast(Conversation* conversation, const QString& message) const;
};
