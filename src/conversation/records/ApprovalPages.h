#pragma once

#include "ApprovalRecord.h"

#include <QSet>

/// The approvals that one agent waits for, or those that are settled, as far as they have been read.
struct ApprovalPages {
    std::vector<ApprovalRecord> items;
    bool hasMore = false;

    struct Side {
        bool history = false;
    };
    /// With the next page. Throws when the service tells of other agents or accounts.
    static Task<ApprovalPages> next(ApprovalPages pages, Session session, QString agent, Side side);

private:
    /// Whether a list shows it.
    static bool shows(const ApprovalRecord& record, Side side);

    /// What the service has sent so far.
    int offset = 0;
    QSet<QString> seen;
};
