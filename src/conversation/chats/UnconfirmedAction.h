#pragma once

#include "ChatMessage.h"
#include "MessageAction.h"
#include "Session.h"

/// An action on a message whose response may get lost, with what is needed to find out afterwards whether the
/// service has carried it out.
struct UnconfirmedAction {
    UnconfirmedAction(Session session, MessageAction action, ChatMessage message);
    bool isSame(const UnconfirmedAction& other) const {
        return action == other.action && message.messageId == other.message.messageId;
    }

    Session session;
    MessageAction action;
    ChatMessage message;
    /// For forwarding: the sequence number of the last message in the target chat before the action; absent
    /// if unknown.
    std::optional<qint64> last;
};

/// Asks the service whether it has carried out the action.
Task<bool> wasApplied(UnconfirmedAction asked);
Task<ChatMessage> fetchMessage(Session session, QString id);
