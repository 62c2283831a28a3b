#pragma once

#include "Observed.h"

#include <QSortFilterProxyModel>
#include <QTimer>

/// The first rows of a long list, for pages that create an item for each row. It grows while the page is
/// scrolled towards its end.
class FirstRows : public QSortFilterProxyModel {
    Q_OBJECT
    QML_ELEMENT
    /// `PageColumn.missing` of the page.
    OBSERVED(qreal, missing)

public:
    FirstRows();

    void setSourceModel(QAbstractItemModel* rows) override;

private:
    bool filterAcceptsRow(int row, const QModelIndex& parent) const override;
    void extend();

    int maximum;
    /// Runs once after any number of insertions.
    QTimer growth;
};
