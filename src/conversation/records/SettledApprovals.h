#pragma once

#include "ApprovalRow.h"
#include "Observed.h"
#include "Session.h"

/// The approvals that were answered on this computer. A list that was requested before an answer still
/// contains the approval when it arrives.
class SettledApprovals : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    void add(const QString& approval);
    /// Returns the rows for a list of pending approvals.
    std::vector<ApprovalRow> pendingRows(std::vector<ApprovalRecord> records) const;

    /// The ids of the approvals. Observe this to update the rows.
    ObservedValue<QSet<QString>> ids;
};
