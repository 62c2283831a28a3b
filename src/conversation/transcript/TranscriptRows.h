#pragma once

#include "ConfirmedSends.h"
#include "Outgoing.h"
#include "TranscriptID.h"

/// The rows of the transcript, from top to bottom.
struct TranscriptRows {
    struct Content {
        std::vector<SharedMessage> messages;
        ConfirmedSends confirmed;
        std::vector<Outgoing> pending;
        /// There is history before the first message.
        bool older = false;
        bool typing = false;
    };

    explicit TranscriptRows(const Content& content);

    std::vector<TranscriptID> ids;
    /// The outgoing messages that the service hasn't confirmed yet.
    std::vector<Outgoing> pending;
};
