#pragma once

#include "Conversation.h"

/// What a feature keeps as long as a chat is held, found by `room->get<Feature>()`. The tasks of its
/// functions hold the chat until they have ended; each ends by itself.
class ChatPart : public Belonging {
public:
    explicit ChatPart(Conversation& room)
        : room(room) {}

    std::weak_ptr<const Conversation> weak_from_this() const { return std::as_const(room).weak_from_this(); }

    Conversation& room;
};
