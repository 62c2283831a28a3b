#pragma once

#include <QRectF>

class QQuickItem;

/// Returns the visible part of an item that has this size, in its own coordinates.
QRectF visiblePart(const QQuickItem& item, const QSizeF& size);
