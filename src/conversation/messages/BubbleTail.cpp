#include "BubbleTail.h"

#include "PictureNode.h"

#include <QPainter>
#include <QPainterPath>

namespace {

constexpr int side = 21;

/// Returns the tail's shape, in a square that extends 5 pixels below the bubble.
QPainterPath tail() {
    constexpr qreal bottom = side - 5;
    QPainterPath path(QPointF(2, bottom - 10));
    path.quadTo(10, bottom - 3, 6, bottom + 4);
    path.quadTo(5, bottom + 5, 8, bottom + 5);
    path.cubicTo(14, bottom + 4, 15, bottom - 1, 21, bottom - 1);
    path.closeSubpath();
    return path;
}

} // namespace

BubbleTail::BubbleTail(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    setSize(QSizeF(side, side));
    color.onChange(this, &BubbleTail::update);
    mirrored.onChange(this, &BubbleTail::update);
}

QSGNode* BubbleTail::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    const QColor fill = color;
    const bool turned = mirrored;
    const QString key = QStringLiteral("tail %1 %2").arg(fill.rgba(), 0, 16).arg(turned);
    return updatePictureNode(old, *this, side, key, [&](QPainter& painter, int pixels) {
        painter.scale(qreal(pixels) / side, qreal(pixels) / side);
        if (turned) {
            painter.translate(side, 0);
            painter.scale(-1, 1);
        }
        painter.fillPath(tail(), fill);
    });
}

#include "moc_BubbleTail.cpp"
