#pragma once

#include "ApprovalPages.h"
#include "ApprovalRow.h"
#include "ChatStore.h"
#include "CoalescedReload.h"
#include "ViewModel.h"

/// Loads the pending or the past approvals of one agent, page by page.
class ApprovalRowsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // `store`, `agent` and `history` are set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, agent)
    OBSERVED(bool, history)
    OBSERVED(bool, windowActive)

    ROWS(ApprovalRowList, rows)
    /// Stays false while the visible rows are being reloaded, because they can still be used.
    DERIVED(bool, loading)
    DERIVED(bool, failed)
    DERIVED(bool, more)

public:
    /// Loads older approvals. Otherwise, reloads the visible ones, which stay visible until then.
    Q_INVOKABLE void load(bool older);

protected:
    void begin() override;

private:
    Task<> read();
    void show();

    ApprovalPages page;
    CoalescedReload reloads{[this] { return read(); }};
    /// The next load has to replace the loaded approvals.
    bool isOutdated = false;
    /// The next load has to add a page of older approvals.
    bool wantsOlder = false;
    ObservedValue<int> revision;
    TaskScope scope;
};
