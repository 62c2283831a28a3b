#pragma once

#include "ChatPart.h"

/// First messages that a new agent proposes, until the user has written to it.
class OpeningSuggestions : public ChatPart {
public:
    using ChatPart::ChatPart;

    /// Can be used in bindings.
    QStringList texts() const;
    /// Returns false if `text` isn't one of the suggestions any more.
    bool send(const QString& text);
};
