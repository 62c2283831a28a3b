#pragma once

#include "ChatPart.h"
#include "DecisionReply.h"
#include "Shared.h"

#include <QSet>

struct ChatMessage;

/// The answers to what the messages of a chat ask.
class ChatDecisions : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// The messages whose answers are on their way.
    ObservedValue<QSet<QString>> answering;

    QString pendingKey(const QString& message) const;

    /// Without a reply it only asks whether the last one was saved. Does nothing when the chat holds another
    /// version of the message by now.
    Task<> resolve(Shared<ChatMessage> message, std::optional<DecisionReply> reply);

private:
    bool isOpen(const ChatMessage& message) const;
};
