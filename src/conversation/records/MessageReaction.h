#pragma once

#include "ChatMessage.h"

/// A reaction to a message, and the people who chose it.
struct MessageReaction {
    QString emoji;
    /// The ids of these people, never empty.
    QStringList users;
    bool operator==(const MessageReaction&) const = default;

    /// Returns the reactions sorted by emoji, so that their order doesn't change with each new one.
    static std::vector<MessageReaction> groups(const std::optional<ChatMessage::Reactions>& reactions);
};
