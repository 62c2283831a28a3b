#pragma once

#include "ChatPart.h"

/// Where the main window shall show the chat when it next does.
class ChatJumps : public ChatPart {
public:
    explicit ChatJumps(Conversation& room)
        : ChatPart(room) {
        connect(&room, &Conversation::historyReset, this, [this] {
            pendingMainJump = QString();
            showFailedSend = false;
            jumpRevision = jumpRevision + 1;
        });
    }

    /// The message to show; empty for none.
    ObservedValue<QString> pendingMainJump;
    ObservedValue<bool> showFailedSend;
    /// Counts what makes every jump that is under way void.
    ObservedValue<int> jumpRevision;
};
