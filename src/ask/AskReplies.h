#pragma once

#include "AskReplyLinks.h"
#include "ChatNews.h"
#include "Hands.h"
#include "Outgoing.h"

/// The user's questions to agents on behalf of other chats, as long as the session lasts.
class AskReplies : public SessionPart {
    Q_OBJECT
public:
    explicit AskReplies(Session session);

    AskReplyLinks links;

    /// Puts a question to an agent, and shows its chat unless the user has gone on since the wish. Throws
    /// what to tell the user. Its answer may be meant for another chat.
    void ask(Outgoing question, const Chat& chat, const std::optional<AskReplyOrigin>& origin = {},
             const Wish& wish = {});

    enum class Use {
        /// It stands in the draft of the chat that it is meant for, and that chat is shown.
        inserted,
        /// There is a draft already.
        needsConfirmation,
        /// That draft is a recording.
        voiceDraft,
        failed
    };
    /// What agents have answered in this chat on behalf of others, the newest first.
    std::vector<AskReply> suggested(const Conversation& room) const;
    /// Takes an answer that `room` offers to its chat. `append`: below what is written there.
    Task<Use> use(AskReply reply, std::shared_ptr<Conversation> room, bool append);
    /// The chat that an answer is brought back to; none when it is gone.
    Task<std::shared_ptr<Conversation>> replyDestination(QString id);
};
