#pragma once

#include "Conversation.h"

/// Base class for what a feature stores for a chat. Use `conversation->get<Feature>()` to get it. A task that
/// runs one of its functions keeps the chat alive, so every task must end on its own.
class ChatPart : public OwnedPart {
public:
    explicit ChatPart(Conversation& conversation)
        : conversation(conversation) {}

    std::weak_ptr<const Conversation> weak_from_this() const {
        return std::as_const(conversation).weak_from_this();
    }

    Conversation& conversation;
};
