#pragma once

#include "ChatPart.h"

struct ChatMessage;

/// For lists of the chat's messages that only the service can make: the pinned ones, the answers to one.
class MessageLists : public ChatPart {
    Q_OBJECT
public:
    explicit MessageLists(Conversation& room);

    /// Grows when such a list may have become another one.
    ObservedValue<int> revision;
    /// Whether the user can still read the message in this chat.
    bool holds(const ChatMessage& message) const;
};
