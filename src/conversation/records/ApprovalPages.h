#pragma once

#include "ApprovalRecord.h"

#include <QSet>

/// An agent's pending or settled approvals, as far as they have been loaded.
struct ApprovalPages {
    std::vector<ApprovalRecord> items;
    bool hasMore = false;

    struct Side {
        bool history = false;
    };
    /// Returns `pages` with the next page added. Throws if the response contains approvals of other agents or
    /// accounts.
    static Task<ApprovalPages> next(ApprovalPages pages, Session session, QString agent, Side side);

private:
    /// Returns whether the record belongs in the pending list or in the history.
    static bool shows(const ApprovalRecord& record, Side side);

    /// The number of records that the service has sent so far, and their ids.
    int offset = 0;
    QSet<QString> seen;
};
