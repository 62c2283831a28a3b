#pragma once

#include "APIRequest.h"

struct ChatMessage;

/// What the service is asked to do with one message.
struct MessageAction {
    enum class Kind { react, forward, delete_, recall };

    Kind kind;
    /// The emoji to react with, or the id of the chat to forward into.
    QString value;

    /// Takes the reaction back when the account has reacted so already.
    static MessageAction react(const QString& emoji) { return {Kind::react, emoji}; }
    static MessageAction forward(const QString& target) { return {Kind::forward, target}; }
    static MessageAction remove() { return {Kind::delete_, {}}; }
    static MessageAction recall() { return {Kind::recall, {}}; }

    bool operator==(const MessageAction&) const = default;

    APIRequest request(const ChatMessage& message, const QString& account) const;
};
