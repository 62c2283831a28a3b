#pragma once

#include "Conversation.h"
#include "HistoryPage.h"

/// What a question is about, as far as that is known when it begins.
struct AskInput {
    /// Messages of that chat.
    std::vector<SharedMessage> messages;
    std::shared_ptr<Conversation> room;
    /// Something that is selected elsewhere.
    QString selection;
};
