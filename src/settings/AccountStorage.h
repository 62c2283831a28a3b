#pragma once

#include "ChatStorage.h"
#include "Observed.h"
#include "Session.h"

/// Measures the disk space that the account's chats use, and clears some of it. Clearing continues even if
/// the page is closed.
class AccountStorage : public SessionPart {
public:
    using SessionPart::SessionPart;

    ObservedValue<std::optional<ChatStorageReport>> report;
    ObservedValue<bool> clearing;
    /// Why the last operation has failed, or empty.
    ObservedValue<QString> error;

    void refresh();
    void clear(DownloadScope scope);

private:
    Task<> measure();
    Task<> clearAndMeasure(DownloadScope scope);

    RunningTask measuring;
};
