#pragma once

#include <QRectF>
#include <QString>
#include <functional>
#include <memory>

class QPainter;
class QQuickItem;
class QSGNode;
class QSGTexture;

/// Shows a texture, or a part of it in its own pixels, at a place in an item. To be called in
/// `updatePaintNode` with the item's node; returns the new node.
QSGNode* updatePictureNode(QSGNode* node, const QQuickItem& item, const QRectF& place,
                           std::shared_ptr<QSGTexture> texture, const QRectF& part = {});

/// Shows a square picture in the centre of an item, sharp at every scale. All items with the same key share
/// its texture. `paint` fills a square of `side` pixels.
QSGNode* updatePictureNode(QSGNode* node, const QQuickItem& item, qreal size, const QString& key,
                           const std::function<void(QPainter&, int side)>& paint);
