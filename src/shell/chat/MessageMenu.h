#pragma once

#include "MenuEntries.h"

/// The context menu of a message, with the entries of all features.
class MessageMenu : public MenuEntries {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    /// The message for which the menu is open.
    OBSERVED(QString, messageId)
    /// The index of the attachment that was clicked, or -1.
    OBSERVED(int, attachment)
    /// The selected text in the message.
    OBSERVED(QString, selected)

public:
    MessageMenu() { attachment = -1; }

    /// Deletes the message for everyone.
    Q_INVOKABLE void recall();
    /// Deletes the message only for the user.
    Q_INVOKABLE void remove();

protected:
    std::vector<MenuEntry> now() const override;

private:
    /// Absent if the message isn't loaded any more.
    std::optional<SharedMessage> message() const;
};
