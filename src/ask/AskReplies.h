#pragma once

#include "AskReplyLinks.h"
#include "ChatHistoryNotifier.h"
#include "Outgoing.h"
#include "UserInput.h"

/// Sends the user's questions to agents, and offers the answers to the chats for which they are meant.
class AskReplies : public SessionPart {
    Q_OBJECT
public:
    explicit AskReplies(Session session);

    AskReplyLinks links;

    /// Sends a question to an agent, and shows the agent's chat unless the user has typed or clicked since
    /// `userAction` was created. If the answer is meant for another chat, `origin` describes it. Throws an
    /// error message for the user.
    void ask(Outgoing question, const Chat& chat, const std::optional<AskReplyOrigin>& origin = {},
             const UserAction& userAction = {});

    enum class Use {
        /// The answer was added to the draft of the chat for which it is meant, and that chat is shown.
        inserted,
        /// That chat already has a draft.
        needsConfirmation,
        /// That chat already has a recording as its draft.
        voiceDraft,
        failed
    };
    /// Returns the answers in an agent's chat that are meant for other chats, newest first.
    std::vector<AskReply> suggested(const Conversation& conversation) const;
    /// Adds an answer from the agent's chat `conversation` to the draft of the chat for which it is meant. If
    /// there already is a draft, this only works with `append`.
    Task<Use> use(AskReply reply, std::shared_ptr<Conversation> conversation, bool append);
    /// Returns the chat for which an answer is meant, or null if it isn't available.
    Task<std::shared_ptr<Conversation>> replyDestination(QString id);
};
