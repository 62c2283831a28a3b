#pragma once

#include "APIRequest.h"

struct ChatMessage;

/// An action on a message that the service carries out.
struct MessageAction {
    enum class Kind { react, forward, delete_, recall };

    Kind kind;
    /// The emoji to react with, or the id of the chat to forward into.
    QString value;

    /// Adds the reaction, or removes it if the account has already reacted with this emoji.
    static MessageAction react(const QString& emoji) { return {Kind::react, emoji}; }
    static MessageAction forward(const QString& target) { return {Kind::forward, target}; }
    static MessageAction remove() { return {Kind::delete_, {}}; }
    static MessageAction recall() { return {Kind::recall, {}}; }

    bool operator==(const MessageAction&) const = default;

    APIRequest request(const ChatMessage& message, const QString& account) const;
};
