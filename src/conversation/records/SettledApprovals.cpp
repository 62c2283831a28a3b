#include "SettledApprovals.h"

void SettledApprovals::add(const QString& approval) {
    auto settled = ids.value();
    settled.insert(approval);
    ids = settled;
}

std::vector<ApprovalRow> SettledApprovals::pendingRows(std::vector<ApprovalRecord> records) const {
    std::erase_if(records, [&](const ApprovalRecord& record) { return ids.value().contains(record.id); });
    return rowsOf(records);
}

#include "moc_SettledApprovals.cpp"
