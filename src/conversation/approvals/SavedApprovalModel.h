#pragma once

#include "ApprovalRecord.h"
#include "ChatStore.h"
#include "DecisionModel.h"

/// One approval, outside of its chat.
class SavedApprovalModel : public DecisionModel {
    Q_OBJECT
    QML_ELEMENT

    // Set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(ApprovalRecord, record)

    /// This account can see it here.
    DERIVED(bool, known)
    /// It has changed since.
    DERIVED(bool, stale)
    /// Of what is decided.
    DERIVED(QStringList, details)
    /// Its chat can show it.
    DERIVED(bool, inChat)

public:
    SavedApprovalModel();

    Q_INVOKABLE void showInChat();

protected:
    void begin() override;
};
