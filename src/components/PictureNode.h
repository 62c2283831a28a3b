#pragma once

#include <QString>
#include <functional>

class QPainter;
class QQuickItem;
class QSGNode;

/// Shows a square picture in the middle of an item, sharp at every scale and shared by all items with the
/// same key. For updatePaintNode: it takes the item's node and returns the new one. `paint` fills a square of
/// `side` pixels.
QSGNode* updatePictureNode(QSGNode* node, const QQuickItem& item, qreal size, const QString& key,
                           const std::function<void(QPainter&, int side)>& paint);
