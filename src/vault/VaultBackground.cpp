#include "VaultBackground.h"

#include <QPainter>

namespace {

constexpr double dotSize = 1.5;
constexpr double dotDistance = 22;
constexpr double glowRadius = 275;

} // namespace

VaultBackground::VaultBackground(QQuickItem* parent)
    : QQuickPaintedItem(parent) {
    setAntialiasing(true);
    setOpaquePainting(true);
    connect(this, &VaultBackground::changed, this, [this] { update(); });
}

void VaultBackground::paint(QPainter* painter) {
    const auto bounds = boundingRect();
    painter->fillRect(bounds, color);
    painter->setPen(Qt::NoPen);
    painter->setBrush(dotColor);
    for (double y = 0; y < height(); y += dotDistance)
        for (double x = 0; x < width(); x += dotDistance)
            painter->drawEllipse(QRectF(x, y, dotSize, dotSize));
    QRadialGradient glow(bounds.center(), glowRadius);
    auto end = glowColor;
    end.setAlpha(0);
    glow.setColorAt(0, glowColor);
    glow.setColorAt(1, end);
    painter->fillRect(bounds, glow);
}

#include "moc_VaultBackground.cpp"
