#pragma once

#include "ChatPart.h"

struct ChatMessage;

/// The messages that are pinned in a group for all its members.
class MessagePins : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// Returns whether the user may pin messages in this chat.
    bool managed() const;
    /// Returns whether the user can pin the message, or unpin it.
    bool canPin(const ChatMessage& message) const;
    /// Starts `setPinned`.
    void change(bool pinned, const ChatMessage& message);
    /// Only one message can be changed at a time. Never fails, but sets `MessageActions::error`.
    Task<> setPinned(bool pinned, ChatMessage message);
    Task<std::vector<ChatMessage>> pinnedMessages();

    /// The id of the message that is being pinned or unpinned, or empty.
    ObservedValue<QString> changing;
};
