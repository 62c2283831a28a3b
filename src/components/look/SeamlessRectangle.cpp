#include "SeamlessRectangle.h"

#include <QPainter>
#include <QPainterPath>
#include <QQuickWindow>
#include <QSGRenderNode>
#include <QSGRendererInterface>

namespace {

class PaintedRectangle final : public QSGRenderNode {
public:
    struct Shape {
        QRectF place;
        qreal radius = 0;
        qreal line = 0;
        QColor color, lineColor;

        bool operator==(const Shape&) const = default;
    };

    explicit PaintedRectangle(QQuickWindow* window)
        : window(window) {}

    void setShape(const Shape& next) {
        if (shape == next)
            return;
        shape = next;
        markDirty(DirtyMaterial);
    }

private:
    void render(const RenderState* state) override {
        auto* const painter = static_cast<QPainter*>(
            window->rendererInterface()->getResource(window, QSGRendererInterface::PainterResource));
        if (const auto* const clip = state->clipRegion(); clip && !clip->isEmpty())
            painter->setClipRegion(*clip, Qt::ReplaceClip);
        else if (isClipped())
            return;
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setOpacity(inheritedOpacity());
        const auto transform = matrix()->toTransform();
        painter->setTransform(transform);
        if (transform.type() > QTransform::TxScale)
            return paint(*painter, shape);

        // Round to device pixels, because straight edges are only sharp there.
        const auto pixels = painter->device()->devicePixelRatio();
        const auto scale = pixels * transform.m11();
        const auto place = transform.mapRect(shape.place);
        auto onScreen = shape;
        onScreen.place.setCoords(std::round(place.left() * pixels), std::round(place.top() * pixels),
                                 std::round(place.right() * pixels), std::round(place.bottom() * pixels));
        onScreen.radius *= scale;
        onScreen.line = shape.line > 0 ? std::max(1.0, std::floor(shape.line * scale)) : 0;
        painter->setTransform(QTransform::fromScale(1 / pixels, 1 / pixels));
        paint(*painter, onScreen);
    }

    /// Returns whether an item around this one clips it. An empty clip region means either that nothing is
    /// visible, or that nothing clips.
    bool isClipped() const {
        const QSGNode* around = parent();
        while (around && around->type() != ClipNodeType)
            around = around->parent();
        return around;
    }

    static void paint(QPainter& painter, const Shape& shape) {
        const auto radius = std::min({shape.radius, shape.place.width() / 2, shape.place.height() / 2});
        const auto line = shape.line;
        const auto innerRadius = std::max(0.0, radius - line);
        QPainterPath path;
        path.addRoundedRect(shape.place.adjusted(line, line, -line, -line), innerRadius, innerRadius);
        painter.fillPath(path, shape.color);
        if (line <= 0)
            return;
        // The area between the two rectangles is the border.
        path.addRoundedRect(shape.place, radius, radius);
        painter.fillPath(path, shape.lineColor);
    }

    StateFlags changedStates() const override { return {}; }
    RenderingFlags flags() const override { return BoundedRectRendering; }
    /// Rounding to device pixels may extend the rectangle beyond its edges.
    QRectF rect() const override { return shape.place.adjusted(-1, -1, 1, 1); }

    QQuickWindow* window;
    Shape shape;
};

} // namespace

bool SeamlessRectangle::isInParts() const {
    const auto pixels = window()->effectiveDevicePixelRatio();
    // Qt draws rectangles without round corners in one piece, but only in whole sizes.
    const bool isBroken = radius() > 0 || width() != std::floor(width()) || height() != std::floor(height());
    return isBroken && pixels != std::floor(pixels) && gradient().isUndefined() &&
           window()->rendererInterface()->graphicsApi() == QSGRendererInterface::Software;
}

QSGNode* SeamlessRectangle::updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) {
    const bool isPainted = old && old->type() == QSGNode::RenderNodeType;
    if (isInParts() != isPainted) {
        delete old;
        old = nullptr;
    }
    if (!isInParts())
        return QQuickRectangle::updatePaintNode(old, data);
    auto* const node = old ? static_cast<PaintedRectangle*>(old) : new PaintedRectangle(window());
    auto* const line = border();
    node->setShape({.place = boundingRect(),
                    .radius = radius(),
                    .line = line->isValid() ? line->width() : 0,
                    .color = color(),
                    .lineColor = line->color()});
    return node;
}

void SeamlessRectangle::itemChange(ItemChange change, const ItemChangeData& value) {
    if (change == ItemDevicePixelRatioHasChanged)
        update();
    QQuickRectangle::itemChange(change, value);
}

#include "moc_SeamlessRectangle.cpp"
