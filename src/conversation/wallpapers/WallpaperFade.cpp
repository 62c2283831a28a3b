#include "WallpaperFade.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>

namespace {

/// A gradient from where the list is hidden to where it is visible. Up to `dense`, a fraction of this
/// distance, the list is almost invisible.
QLinearGradient fade(qreal hidden, qreal seen, qreal dense) {
    QLinearGradient cover(0, hidden, 0, seen);
    cover.setStops({{0, QColor(0, 0, 0, 255)}, {dense, QColor(0, 0, 0, 230)}, {1, QColor(0, 0, 0, 0)}});
    return cover;
}

} // namespace

WallpaperFade::WallpaperFade(QQuickItem* parent)
    : WallpaperPhoto(parent) {
    veil.onChange(this, &WallpaperFade::update);
    for (auto* const height : {&above, &below, &softness})
        height->onChange(this, &WallpaperFade::update);
}

QImage WallpaperFade::painted(const QRectF& place, const QLinearGradient& cover) const {
    const qreal scale = window()->effectiveDevicePixelRatio();
    QImage band((place.size() * scale).toSize(), QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&band);
    painter.scale(band.width() / place.width(), band.height() / place.height());
    painter.translate(-place.topLeft());
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(place, image(), partAt(place));
    painter.fillRect(place, veil);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.fillRect(place, cover);
    return band;
}

QSGNode* WallpaperFade::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    delete old;
    if (image().isNull() || size().isEmpty())
        return nullptr;
    auto* const bands = new QSGNode;
    const auto add = [&](const QRectF& place, const QLinearGradient& cover) {
        if (place.isEmpty())
            return;
        auto* const node = window()->createImageNode();
        node->setTexture(
            window()->createTextureFromImage(painted(place, cover), QQuickWindow::TextureHasAlphaChannel));
        node->setOwnsTexture(true);
        node->setRect(place);
        bands->appendChildNode(node);
    };
    add({0, 0, width(), above}, fade(0, above, 0.72));
    const qreal end = height() - below;
    if (below > 0)
        add({0, end - softness, width(), softness + below}, fade(end, end - softness, 0.45));
    return bands;
}

#include "moc_WallpaperFade.cpp"
