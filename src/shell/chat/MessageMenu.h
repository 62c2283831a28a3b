#pragma once

#include "MessageFeature.h"

/// What can be done with one message of the chat: what features add to it, and its removal.
class MessageMenu : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// The message that all this is about.
    OBSERVED(QString, messageId)
    /// Which of the message's attachments was clicked; -1 for the whole message.
    OBSERVED(int, attachment)

public:
    MessageMenu() { attachment = -1; }

    /// The entries from top to bottom, as they are now.
    Q_INVOKABLE QVariantList open();
    /// One of those that `open` gave.
    Q_INVOKABLE void choose(int index);
    /// Takes the message back, for everyone.
    Q_INVOKABLE void recall();
    /// Removes it for the user alone.
    Q_INVOKABLE void remove();

Q_SIGNALS:
    /// See `MessagePages.open`.
    void pageWanted(const QString& page, const QVariantMap& values);

private:
    /// None when it is no longer held.
    std::optional<SharedMessage> message() const;

    std::vector<MenuEntry> entries;
};
