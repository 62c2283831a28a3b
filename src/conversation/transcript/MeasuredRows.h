#pragma once

#include "ChatHistory.h"
#include "TranscriptMeasurements.h"

/// The heights of the chat's rows. They go with every change of the history.
class MeasuredRows : public ChatPart {
public:
    explicit MeasuredRows(Conversation& room)
        : ChatPart(room) {
        connect(&room.history, &ChatHistory::changed, this, [this] { heights->clear(); });
    }

    const std::shared_ptr<TranscriptMeasurements> heights = std::make_shared<TranscriptMeasurements>();
};
