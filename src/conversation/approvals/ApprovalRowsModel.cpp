#include "ApprovalRowsModel.h"

#include "Approvals.h"

void ApprovalRowsModel::begin() {
    revision.setBinding(
        [&approvals = store->session.get<Approvals>()] { return approvals.revision.value(); });
    changes.push_back(revision.addNotifier([this] { load(false); }));
    changes.push_back(windowActive.addNotifier([this] {
        if (windowActive)
            load(false);
    }));
    load(false);
}

void ApprovalRowsModel::load(bool older) {
    // What is still on its way counts no longer.
    scope.abandonAll();
    loading = true;
    scope.start(read(older));
}

Task<> ApprovalRowsModel::read(bool older) {
    try {
        page = co_await ApprovalPages::next(older ? page : ApprovalPages(), store->session, agent,
                                            {.history = history});
        failed = false;
    } catch (const std::exception&) {
        if (!older)
            page = {};
        failed = true;
    }
    rows.set(rowsOf(page.items));
    more = page.hasMore;
    loading = false;
}

#include "moc_ApprovalRowsModel.cpp"
