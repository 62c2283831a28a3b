#include "ApprovalRowsModel.h"

#include "Approvals.h"
#include "SettledApprovals.h"

void ApprovalRowsModel::begin() {
    revision.setBinding(
        [&approvals = store->session.get<Approvals>()] { return approvals.revision.value(); });
    revision.onChange(this, [this] { load(false); });
    windowActive.onChange(this, [this] {
        if (windowActive)
            load(false);
    });
    store->session.get<SettledApprovals>().ids.onChange(this, &ApprovalRowsModel::show);
    load(false);
}

void ApprovalRowsModel::load(bool older) {
    (older ? wantsOlder : isOutdated) = true;
    loading = loading || older || rows.rowCount() == 0;
    scope.start(reloads.now());
}

Task<> ApprovalRowsModel::read() {
    const bool isReload = std::exchange(isOutdated, false);
    const auto wanted = page.items.size() + (std::exchange(wantsOlder, false) ? 1 : 0);
    try {
        auto read = isReload ? ApprovalPages() : page;
        do {
            read = co_await ApprovalPages::next(std::move(read), store->session, agent, {.history = history});
        } while (read.hasMore && read.items.size() < wanted);
        page = std::move(read);
        failed = false;
    } catch (const std::exception&) {
        if (isReload)
            page = {};
        failed = true;
    }
    show();
    more = page.hasMore;
    loading = wantsOlder;
}

void ApprovalRowsModel::show() {
    rows.set(history ? rowsOf(page.items) : store->session.get<SettledApprovals>().pendingRows(page.items));
}

#include "moc_ApprovalRowsModel.cpp"
