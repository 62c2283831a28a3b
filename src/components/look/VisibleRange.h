#pragma once

#include "Observed.h"

#include <QQuickItem>

/// The visible part of a tall item, and at least as much again above and below it. Content outside of this
/// range needn't be created. This item has to fill the tall one.
class VisibleRange : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    DERIVED(double, start)
    DERIVED(double, end)

public:
    explicit VisibleRange(QQuickItem* parent = nullptr);

private:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void updateRange();

    QMetaObject::Connection frames;
};
