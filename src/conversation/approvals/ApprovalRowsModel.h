#pragma once

#include "ApprovalPages.h"
#include "ApprovalRow.h"
#include "ChatStore.h"
#include "ViewModel.h"

/// The approvals of one agent, as far as they have been read: those that wait, or those that are settled.
class ApprovalRowsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // Set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, agent)
    OBSERVED(bool, history)
    OBSERVED(bool, windowActive)

    ROWS(ApprovalRowList, rows)
    DERIVED(bool, loading)
    DERIVED(bool, failed)
    DERIVED(bool, more)

public:
    /// Also reads the first page again. What is shown stays until it has come.
    Q_INVOKABLE void load(bool older);

protected:
    void begin() override;

private:
    Task<> read(bool older);

    ApprovalPages page;
    ObservedValue<int> revision;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
