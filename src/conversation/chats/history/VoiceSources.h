#pragma once

#include "ChatPart.h"

/// Finds the messages that an agent's answers refer to where they are older than the loaded history: only so
/// it is known which answers belong to a voice session.
class VoiceSources : public ChatPart {
public:
    explicit VoiceSources(Conversation& room);

private:
    Task<> resolve();

    RunningTask lookup;
};
