#include "WaveformPicture.h"

#include <QPainter>

namespace {

constexpr int places = 40;

} // namespace

WaveformPicture::WaveformPicture(QQuickItem* parent)
    : QQuickPaintedItem(parent) {
    setAntialiasing(true);
    connect(this, &WaveformPicture::changed, this, [this] { update(); });
}

void WaveformPicture::paint(QPainter* painter) {
    const double place = width() / places;
    const double thickness = std::max(place * 0.65, 1.0);
    painter->setPen(Qt::NoPen);
    for (int i = 0; i < std::min<int>(places, levels.size()); ++i) {
        const double length = std::max(height() * std::min(levels[i], 1.0), 3.0);
        painter->setBrush(double(i) / places < progress ? playedColor : color);
        painter->drawRoundedRect(QRectF(place * i, (height() - length) / 2, thickness, length), 2, 2);
    }
}

#include "moc_WaveformPicture.cpp"
