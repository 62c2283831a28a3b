#pragma once

#include "ChatHistory.h"
#include "MentionTrail.h"

/// The place in the chat that the main window should show next.
class ChatJumps : public ChatPart {
public:
    explicit ChatJumps(Conversation& conversation)
        : ChatPart(conversation) {
        connect(&conversation, &Conversation::historyReset, this, [this](Conversation::Reset reason) {
            if (reason == Conversation::Reset::shortened)
                return;
            pendingMainJump = QString();
            mentionTrail = MentionTrail();
            showFailedSend = false;
            jumpRevision = jumpRevision + 1;
        });
        connect(&conversation.history, &ChatHistory::withdrawn, this,
                [this](const QString& id) { changeTrail([&](auto& trail) { trail.removed(id); }); });
    }

    /// The id of the message to show, or empty.
    ObservedValue<QString> pendingMainJump;
    /// The mentions to visit afterwards.
    ObservedValue<MentionTrail> mentionTrail;
    ObservedValue<bool> showFailedSend;
    /// Another part of the program has asked a question in this chat. Scroll to the end, where the question
    /// and the answer appear.
    ObservedValue<bool> showQuestion;
    /// Incremented when all running jumps have to be discarded.
    ObservedValue<int> jumpRevision;

    /// Called when a jump has reached the message, or when it no longer exists.
    void visited(const QString& message) {
        changeTrail([&](auto& trail) { trail.visited(message); });
    }

private:
    template <class Change>
    void changeTrail(Change change) {
        auto trail = mentionTrail.value();
        change(trail);
        mentionTrail = trail;
    }
};
