#pragma once

#include "Observed.h"

#include <QQuickItem>

/// Which part of a high item is in sight, with about as much again above and below. What lies in none of it
/// need not be made. It fills that item.
class SeenSpan : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    DERIVED(double, start)
    DERIVED(double, end)

public:
    explicit SeenSpan(QQuickItem* parent = nullptr);

private:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void look();

    QMetaObject::Connection frames;
};
