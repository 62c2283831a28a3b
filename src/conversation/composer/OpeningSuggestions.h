#pragma once

#include "ChatPart.h"

/// First messages that a new agent proposes, until the user has written to it.
class OpeningSuggestions : public ChatPart {
public:
    using ChatPart::ChatPart;

    /// In a binding this follows the chat.
    QStringList texts() const;
    /// False when it is none of these by now.
    bool send(const QString& text);
};
