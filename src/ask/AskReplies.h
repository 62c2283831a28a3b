#pragma once

#include "AskReplyLinks.h"
#include "ChatNews.h"
#include "Outgoing.h"

/// The user's questions to agents on behalf of other chats, as long as the session lasts.
class AskReplies : public SessionPart {
    Q_OBJECT
public:
    explicit AskReplies(MacSession session);

    AskReplyLinks links;

    /// Puts a question to an agent, and shows its chat. Throws what to tell the user.
    void ask(Outgoing question, const Chat& chat);
    /// The chat that an answer is brought back to; none when it is gone.
    Task<std::shared_ptr<Conversation>> replyDestination(QString id);
};
