#include "FirstRows.h"

namespace {

/// Few enough to be created within a frame.
constexpr int step = 10;

} // namespace

FirstRows::FirstRows()
    : maximum(step) {
    missing.onChange(this, &FirstRows::extend);
    growth.setSingleShot(true);
    growth.callOnTimeout(this, &FirstRows::extend);
}

void FirstRows::setSourceModel(QAbstractItemModel* rows) {
    QSortFilterProxyModel::setSourceModel(rows);
    // The base class only checks new and changed rows, although the others have moved.
    connect(rows, &QAbstractItemModel::rowsInserted, this, [this] {
        invalidateRowsFilter();
        // If all rows were shown, a new one after them doesn't change `missing`.
        growth.start(0);
    });
    connect(rows, &QAbstractItemModel::rowsRemoved, this, [this] { invalidateRowsFilter(); });
}

bool FirstRows::filterAcceptsRow(int row, const QModelIndex&) const {
    return row < maximum;
}

void FirstRows::extend() {
    if (missing <= 0 || !sourceModel() || maximum >= sourceModel()->rowCount())
        return;
    maximum += step;
    invalidateRowsFilter();
}

#include "moc_FirstRows.cpp"
