#pragma once

#include "ChatPart.h"
#include "IndividualForwards.h"
#include "SharedPromise.h"

/// Forwards messages of the chat to others. This continues even if the sheet has been closed.
class MessageForwards : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    struct Order {
        ForwardSelection selection;
        /// The ids of the chats.
        QSet<QString> targets;
        /// Forward all messages as one.
        bool combined = false;
        /// The progress, if the messages are forwarded one by one.
        std::shared_ptr<IndividualForwards> copies;
    };
    /// The result is false if some messages weren't forwarded, see `MessageActions::error`.
    SharedPromise<bool> begin(Order order);

private:
    Task<bool> combine(Order order);
    Task<bool> copy(Order order);
    Task<bool> copy(SharedMessage message, QString target);
    /// If the message isn't available any more, also shows an error.
    bool isAvailable(const ChatMessage& message);
    /// Shows the error that a message isn't available any more, and returns false.
    bool refuse();
};
