#pragma once

#include "Answer.h"
#include "ChatPart.h"
#include "HistoryPage.h"

/// Deletes selected messages, for the user alone. What has begun goes on when its screen has closed.
class SelectionRemoval : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// False when some are left, after the inbox was read again: see `MessageActions::error`.
    Answer<bool> begin(std::vector<SharedMessage> messages);
    Task<bool> deleteSelection(std::vector<SharedMessage> messages);
};
