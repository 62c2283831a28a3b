#pragma once

#include "ChatHistory.h"
#include "TranscriptMeasurements.h"

/// Caches the heights of the chat's rows until the history changes.
class RowHeights : public ChatPart {
public:
    explicit RowHeights(Conversation& conversation)
        : ChatPart(conversation) {
        connect(&conversation.history, &ChatHistory::changed, this, [this] { heights->clear(); });
    }

    const std::shared_ptr<TranscriptMeasurements> heights = std::make_shared<TranscriptMeasurements>();
};
