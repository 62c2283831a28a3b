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
    /// Not while what is shown is read anew: it stays usable.
    DERIVED(bool, loading)
    DERIVED(bool, failed)
    DERIVED(bool, more)

public:
    /// Or else reads anew what is shown, which stays until that has come.
    Q_INVOKABLE void load(bool older);

protected:
    void begin() override;

private:
    Task<> read(bool older, bool more);

    ApprovalPages page;
    ObservedValue<int> revision;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
