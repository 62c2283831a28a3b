#pragma once

#include "ChatPart.h"

struct ChatMessage;

/// For lists of messages that only the service can provide, such as the pinned messages or the replies to a
/// message. Notifies them when they may have changed.
class MessageLists : public ChatPart {
    Q_OBJECT
public:
    explicit MessageLists(Conversation& conversation);

    /// Incremented when such a list may have changed.
    ObservedValue<int> revision;
    /// Whether the user can still read the message in this chat.
    bool isReadable(const ChatMessage& message) const;
};
