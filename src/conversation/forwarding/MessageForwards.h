#pragma once

#include "Answer.h"
#include "ChatPart.h"
#include "IndividualForwards.h"

/// Passes messages of the chat on to others. What has begun goes on when its sheet has closed.
class MessageForwards : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    struct Order {
        ForwardSelection selection;
        /// Chats.
        QSet<QString> targets;
        /// All messages as one.
        bool combined = false;
        /// How far the messages have come one by one.
        std::shared_ptr<IndividualForwards> copies;
    };
    /// False when something was left: see `MessageActions::error`.
    Answer<bool> begin(Order order);

private:
    Task<bool> combine(Order order);
    Task<bool> copy(Order order);
    Task<bool> copy(SharedMessage message, QString target);
    /// Says so when it isn't.
    bool isAvailable(const ChatMessage& message);
    /// Tells that a message has gone, and is false.
    bool refuse();
};
