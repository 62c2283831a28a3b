#pragma once

#include "ChatPart.h"

struct ChatMessage;
struct MessageAction;

/// What the user does with messages of the chat.
class MessageActions : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// False when it has not worked: see `error`.
    Task<bool> perform(MessageAction action, ChatMessage message);
    /// Takes the reaction back when the user has reacted so already.
    void react(const QString& emoji, const ChatMessage& message);

    /// Why the last one did not work; empty for no reason.
    ObservedValue<QString> error;
};
