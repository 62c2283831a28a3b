#pragma once

#include "ChatPart.h"

/// Loads the messages that an agent's replies refer to if they are older than the loaded history. They show
/// which replies belong to a voice session.
class VoiceSources : public ChatPart {
public:
    explicit VoiceSources(Conversation& conversation);

private:
    Task<> resolve();

    RunningTask lookup;
};
