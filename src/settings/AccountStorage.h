#pragma once

#include "ChatStorage.h"
#include "Observed.h"
#include "Session.h"

/// What the account's chats take on this computer, measured when somebody wants to see it. A clear that was
/// begun ends although its page has closed.
class AccountStorage : public SessionPart {
public:
    using SessionPart::SessionPart;

    QProperty<std::optional<ChatStorageReport>> report;
    QProperty<bool> clearing;
    /// Why something could not be done; empty for none.
    QProperty<QString> error;

    void refresh();
    void clear(DownloadScope scope);

private:
    Task<> measure();
    Task<> clearAndMeasure(DownloadScope scope);

    RunningTask measuring;
};
