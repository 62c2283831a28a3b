#include "VisiblePart.h"

#include <QQuickItem>
#include <QQuickWindow>

QRectF visiblePart(const QQuickItem& item, const QSizeF& size) {
    if (!item.window() || !item.isVisible())
        return {};
    auto seen = item.mapRectFromScene(QRectF(QPointF(), item.window()->size())) & QRectF(QPointF(), size);
    for (const auto* around = item.parentItem(); around; around = around->parentItem())
        if (around->clip())
            seen &= item.mapRectFromItem(around, around->boundingRect());
    return seen;
}
