#pragma once

#include "ChatPart.h"
#include "Gate.h"

struct ChatMessage;
struct MessageAction;

/// What the user does with messages of the chat.
class MessageActions : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// False when it has not worked: see `error`.
    Task<bool> perform(MessageAction action, ChatMessage message);
    /// The same, for those who don't wait for it.
    void begin(const MessageAction& action, const ChatMessage& message);
    /// Takes the reaction back when the user has reacted so already.
    void react(const QString& emoji, const ChatMessage& message);

    /// Why the last one did not work; empty for no reason.
    ObservedValue<QString> error;

private:
    Task<> toggle(QString emoji, ChatMessage message);

    /// Whether a click adds or takes back is known only when the one before has been answered.
    Gate reacting;
};
