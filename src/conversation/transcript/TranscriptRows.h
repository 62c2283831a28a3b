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
    /// The sends that have a row of their own, because no message has confirmed them yet.
    std::vector<Outgoing> pending;
};
