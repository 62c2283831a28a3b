#pragma once

#include "ChatMessage.h"
#include "MessageAction.h"
#include "Session.h"

/// What the service is about to be asked to do with a message, for when its answer is lost.
struct AskedAction {
    AskedAction(Session session, MessageAction action, ChatMessage message);
    bool isSame(const AskedAction& other) const {
        return action == other.action && message.messageId == other.message.messageId;
    }

    Session session;
    MessageAction action;
    ChatMessage message;
    /// The last message until now of the chat to forward into; none when that isn't known.
    std::optional<qint64> last;
};

/// Whether the service has done it.
Task<bool> hasHappened(AskedAction asked);
/// The message as it is now.
Task<ChatMessage> fetchMessage(Session session, QString id);
