#pragma once

#include "Conversation.h"
#include "ViewModel.h"
#include "VynReplyRetries.h"

/// The oldest message of a chat that its agent has not received.
class VynReplyRetryBarModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// Its id.
    DERIVED(QString, item)
    /// What became of it; empty when there is none.
    DERIVED(QString, status)
    /// One line that names it.
    DERIVED(QString, preview)
    /// It is being handed over again.
    DERIVED(bool, working)
    /// Another try makes sense.
    DERIVED(bool, available)
    DERIVED(bool, canRetry)

public:
    Q_INVOKABLE void retry();
    Q_INVOKABLE void dismiss();

protected:
    void begin() override;

private:
    std::optional<VynReplyRetries::Item> first() const;
};
