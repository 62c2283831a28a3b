#pragma once

#include "Conversation.h"
#include "ViewModel.h"
#include "VynReplyRetries.h"

/// The oldest message of a chat that its agent hasn't received.
class VynReplyRetryBarModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    /// The id of the message.
    DERIVED(QString, item)
    /// The status of the message, or empty if there is none.
    DERIVED(QString, status)
    /// A summary of the message in one line.
    DERIVED(QString, preview)
    /// The message is being sent to the agent again.
    DERIVED(bool, working)
    /// It makes sense to try again.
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
