#pragma once

#include "ChatHistory.h"
#include "MentionTrail.h"

/// Where the main window shall show the chat when it next does.
class ChatJumps : public ChatPart {
public:
    explicit ChatJumps(Conversation& room)
        : ChatPart(room) {
        connect(&room, &Conversation::historyReset, this, [this](Conversation::Reset reason) {
            if (reason == Conversation::Reset::shortened)
                return;
            pendingMainJump = QString();
            mentionTrail = MentionTrail();
            showFailedSend = false;
            jumpRevision = jumpRevision + 1;
        });
        connect(&room.history, &ChatHistory::withdrawn, this,
                [this](const QString& id) { changeTrail([&](auto& trail) { trail.removed(id); }); });
    }

    /// The message to show; empty for none.
    ObservedValue<QString> pendingMainJump;
    /// What there is to visit after it.
    ObservedValue<MentionTrail> mentionTrail;
    ObservedValue<bool> showFailedSend;
    /// A question was put to the chat from elsewhere: it stands at the end, and so will the answer.
    ObservedValue<bool> showQuestion;
    /// Counts what makes every jump that is under way void.
    ObservedValue<int> jumpRevision;

    /// A jump has led to the message, or it is gone.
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
