#pragma once

#include "Conversation.h"

struct ChatAlertAction;

/// Carries out what the user does with the notifications of messages.
class AlertResponses : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    void respond(const ChatAlertAction& action);

Q_SIGNALS:
    /// A reply could not be sent: the chat has to be shown.
    void replyFailed(const QString& room);

private:
    Task<> showFailedReply(std::shared_ptr<Conversation> room, QString reply);
};
