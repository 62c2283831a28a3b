#include "WallpaperSwatch.h"

#include "PictureNode.h"
#include "WallpaperTint.h"

#include <QPainter>
#include <QPainterPath>
#include <QSGNode>

namespace {

constexpr qreal side = 37;
constexpr qreal corner = 14;
constexpr qreal ringWidth = 2.6;
/// Includes the space for the ring.
constexpr qreal room = 44;

/// Draws a line along the inside of the sample's edge, at a distance of `inset`.
void outline(QPainter& painter, qreal inset, qreal width, const QColor& color) {
    const qreal middle = inset + width / 2;
    painter.setPen(QPen(color, width));
    painter.setBrush(Qt::NoBrush);
    painter.drawRoundedRect(QRectF(middle, middle, side - 2 * middle, side - 2 * middle), corner - middle,
                            corner - middle);
}

QColor mixed(const QColor& color, const QColor& other, float share) {
    const auto part = [share](float from, float to) { return from + share * (to - from); };
    return QColor::fromRgbF(part(color.redF(), other.redF()), part(color.greenF(), other.greenF()),
                            part(color.blueF(), other.blueF()));
}

QColor clearer(QColor color, float opacity) {
    color.setAlphaF(color.alphaF() * opacity);
    return color;
}

} // namespace

WallpaperSwatch::WallpaperSwatch(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    tint = -1;
    setImplicitSize(side, side);
    const auto redraw = [this] { update(); };
    tint.onChange(this, redraw);
    selected.onChange(this, redraw);
    ink.onChange(this, redraw);
    secondary.onChange(this, redraw);
}

void WallpaperSwatch::paint(QPainter& painter, qreal pixel) const {
    if (tint < 0) {
        QPainterPath shape;
        shape.addRoundedRect(QRectF(0, 0, side, side), corner, corner);
        painter.setClipPath(shape);
        painter.setPen(QPen(secondary.value(), pixel));
        painter.drawLine(QPointF(0, side), QPointF(side, 0));
        painter.setClipping(false);
        outline(painter, 0, pixel, secondary);
    } else {
        const auto color = WallpaperTint::color(WallpaperTint::Name(tint.value()));
        QLinearGradient fill(0, 0, side, side);
        fill.setStops({{0, mixed(color, Qt::white, 0.34f)}, {0.5, color}, {1, color}});
        painter.setPen(Qt::NoPen);
        painter.setBrush(fill);
        painter.drawRoundedRect(QRectF(0, 0, side, side), corner, corner);
        outline(painter, 1.3, 1.2, clearer(Qt::white, 0.38f));
        outline(painter, 0, 1, WallpaperTint::vivid(color, 1.55));
    }
    if (selected)
        outline(painter, -ringWidth, tint < 0 ? pixel : ringWidth, clearer(ink, 0.55f));
}

QSGNode* WallpaperSwatch::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    const auto key = QStringLiteral("wallpaper %1 %2 %3 %4")
                         .arg(tint)
                         .arg(selected)
                         .arg(ink.value().rgba())
                         .arg(secondary.value().rgba());
    return updatePictureNode(old, *this, room, key, [this](QPainter& painter, int pixels) {
        const qreal scale = pixels / room;
        painter.scale(scale, scale);
        painter.translate((room - side) / 2, (room - side) / 2);
        paint(painter, 1 / scale);
    });
}

#include "moc_WallpaperSwatch.cpp"
