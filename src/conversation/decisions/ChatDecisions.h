#pragma once

#include "ChatPart.h"
#include "DecisionReply.h"
#include "Shared.h"

#include <QSet>

struct ChatMessage;

/// Answers the questions and the requests for approval in a chat.
class ChatDecisions : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// The ids of the messages whose answers are being sent.
    ObservedValue<QSet<QString>> answering;

    QString pendingKey(const QString& message) const;

    /// Sends a reply. Without one, only asks the service whether the last reply was saved. Does nothing if
    /// the message has changed in the meantime.
    Task<> resolve(Shared<ChatMessage> message, std::optional<DecisionReply> reply);

private:
    bool isOpen(const ChatMessage& message) const;
};
