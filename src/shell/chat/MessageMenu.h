#pragma once

#include "MenuEntries.h"

/// What can be done with one message of the chat: what features add to it, and its removal.
class MessageMenu : public MenuEntries {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// The message that all this is about.
    OBSERVED(QString, messageId)
    /// Which of the message's attachments was clicked; -1 for the whole message.
    OBSERVED(int, attachment)
    /// What is selected of the message's words.
    OBSERVED(QString, selected)

public:
    MessageMenu() { attachment = -1; }

    /// Takes the message back, for everyone.
    Q_INVOKABLE void recall();
    /// Removes it for the user alone.
    Q_INVOKABLE void remove();

protected:
    std::vector<MenuEntry> now() const override;

private:
    /// None when it is no longer held.
    std::optional<SharedMessage> message() const;
};
