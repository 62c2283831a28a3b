#pragma once

#include "ForwardSelection.h"
#include "Observed.h"
#include "Task.h"

#include <map>

/// Forwards messages one by one, and remembers how far it has come: after a failure only the rest is sent.
class IndividualForwards : public std::enable_shared_from_this<IndividualForwards> {
public:
    /// How many messages have reached each chat.
    using Delivered = std::map<QString, int>;
    QProperty<Delivered> delivered;
    /// The chats that have all of them.
    QProperty<QSet<QString>> finished;

    struct Steps {
        /// False when the message did not go.
        std::function<Task<bool>(SharedMessage message, QString target)> forward;
        /// A chat has all messages.
        std::function<void(const QString& target)> completed;
    };
    /// One chat after the other. It stops at the first message that does not go, and is false then.
    Task<bool> send(ForwardSelection selection, QSet<QString> targets, Steps steps);
};
