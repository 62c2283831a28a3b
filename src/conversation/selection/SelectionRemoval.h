#pragma once

#include "ChatPart.h"
#include "HistoryPage.h"
#include "SharedPromise.h"

/// Deletes messages for the user alone. This continues even if the view has been closed.
class SelectionRemoval : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// The result is false if some messages couldn't be deleted, see `MessageActions::error`. By then, the
    /// inbox has been reloaded.
    SharedPromise<bool> begin(std::vector<SharedMessage> messages);
    Task<bool> deleteSelection(std::vector<SharedMessage> messages);
};
