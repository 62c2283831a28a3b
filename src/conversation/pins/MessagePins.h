#pragma once

#include "ChatPart.h"

struct ChatMessage;

/// The messages that a group keeps at hand for all its members.
class MessagePins : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// Whether the user may pin in this chat.
    bool managed() const;
    /// Whether the message can be pinned, or taken down where it is pinned.
    bool canPin(const ChatMessage& message) const;
    /// Begins what `setPinned` does.
    void change(bool pinned, const ChatMessage& message);
    /// One at a time. It never fails: what went wrong stands in `MessageActions::error`.
    Task<> setPinned(bool pinned, ChatMessage message);
    Task<std::vector<ChatMessage>> pinnedMessages();

    /// The message that is being pinned or taken down; empty for none.
    ObservedValue<QString> changing;
};
