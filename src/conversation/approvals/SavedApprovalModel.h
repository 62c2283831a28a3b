#pragma once

#include "ApprovalRecord.h"
#include "ChatStore.h"
#include "DecisionModel.h"

/// A single approval that is shown outside of its chat.
class SavedApprovalModel : public DecisionModel {
    Q_OBJECT
    QML_ELEMENT

    // Set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(ApprovalRecord, record)

    /// False if this account can't see the approval.
    DERIVED(bool, known)
    /// The approvals have changed since this one was loaded.
    DERIVED(bool, stale)
    /// What was decided on, or empty while the approval is pending.
    DERIVED(QStringList, details)
    /// The approval can be shown in its chat.
    DERIVED(bool, inChat)

public:
    SavedApprovalModel();

    Q_INVOKABLE void showInChat();

protected:
    void begin() override;
};
