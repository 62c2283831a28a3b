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
    const bool isShown = rows.rowCount() > 0;
    // If this cancels a load of further rows, load those, too.
    const bool more = older || (loading && isShown);
    scope.abandonAll();
    loading = more || !isShown;
    scope.start(read(older, more));
}

Task<> ApprovalRowsModel::read(bool older, bool more) {
    try {
        const auto wanted = page.items.size() + (more ? 1 : 0);
        auto read = older ? page : ApprovalPages();
        do {
            read = co_await ApprovalPages::next(std::move(read), store->session, agent, {.history = history});
        } while (!older && read.hasMore && read.items.size() < wanted);
        page = std::move(read);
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
