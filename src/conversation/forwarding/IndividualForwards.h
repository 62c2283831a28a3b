#pragma once

#include "ForwardSelection.h"
#include "Observed.h"
#include "Task.h"

#include <map>

/// Forwards messages one by one, and remembers which ones were sent. After a failure, only the rest is sent.
class IndividualForwards : public std::enable_shared_from_this<IndividualForwards> {
public:
    /// The number of messages that each chat has received.
    using Delivered = std::map<QString, int>;
    QProperty<Delivered> delivered;
    /// The chats that have received all messages.
    QProperty<QSet<QString>> finished;

    struct Steps {
        /// Returns false if the message couldn't be forwarded.
        std::function<Task<bool>(SharedMessage message, QString target)> forward;
        /// Called when a chat has received all messages.
        std::function<void(const QString& target)> completed;
    };
    /// Sends to one chat after the other. Stops at the first message that can't be forwarded, and returns
    /// false then.
    Task<bool> send(ForwardSelection selection, QSet<QString> targets, Steps steps);
};
