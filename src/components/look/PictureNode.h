#pragma once

#include <QRectF>
#include <QString>
#include <functional>
#include <memory>

class QPainter;
class QQuickItem;
class QSGNode;
class QSGTexture;

/// Shows a picture, or a part of it in its own pixels, at a place in an item. For updatePaintNode: it takes
/// the item's node and returns the new one.
QSGNode* updatePictureNode(QSGNode* node, const QQuickItem& item, const QRectF& place,
                           std::shared_ptr<QSGTexture> texture, const QRectF& part = {});

/// Shows a square picture in the middle of an item, sharp at every scale and shared by all items with the
/// same key. `paint` fills a square of `side` pixels.
QSGNode* updatePictureNode(QSGNode* node, const QQuickItem& item, qreal size, const QString& key,
                           const std::function<void(QPainter&, int side)>& paint);
