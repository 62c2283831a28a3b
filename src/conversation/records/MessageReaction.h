#pragma once

#include "ChatMessage.h"

/// Those who reacted to a message with the same emoji.
struct MessageReaction {
    QString emoji;
    /// Their ids, never empty.
    QStringList users;
    bool operator==(const MessageReaction&) const = default;

    /// In an order that depends on the emoji alone.
    static std::vector<MessageReaction> groups(const std::optional<ChatMessage::Reactions>& reactions);
};
