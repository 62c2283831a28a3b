#pragma once

#include "Conversation.h"

struct ChatAlertAction;

/// Sends replies that were written in notifications, and marks messages as read from there.
class AlertResponses : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    void respond(const ChatAlertAction& action);

Q_SIGNALS:
    /// Emitted if a reply couldn't be sent, so that the chat is shown.
    void replyFailed(const QString& conversation);

private:
    Task<> showFailedReply(std::shared_ptr<Conversation> conversation, QString reply);
};
