#pragma once

#include "ApprovalRecord.h"
#include "RowModel.h"

/// A row in a list of approvals.
struct ApprovalRow {
    ApprovalRecord record;

    QString id() const { return record.id; }
    bool operator==(const ApprovalRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(ApprovalRow, (), (record))

using ApprovalRowList = RowModel<ApprovalRow, &ApprovalRow::id>;

inline std::vector<ApprovalRow> rowsOf(const std::vector<ApprovalRecord>& records) {
    std::vector<ApprovalRow> rows;
    for (const auto& record : records)
        rows.push_back({record});
    return rows;
}
