#include "PictureNode.h"

#include "SharedTexture.h"

#include <QPainter>
#include <QQuickItem>
#include <QQuickWindow>
#include <QSGImageNode>
#include <cmath>

namespace {

struct PictureNode : QSGNode {
    std::shared_ptr<QSGTexture> texture;
    QSGImageNode* image = nullptr;
};

} // namespace

QSGNode* updatePictureNode(QSGNode* node, const QQuickItem& item, const QRectF& place,
                           std::shared_ptr<QSGTexture> texture, const QRectF& part) {
    auto* picture = static_cast<PictureNode*>(node);
    if (!picture) {
        picture = new PictureNode;
        picture->image = item.window()->createImageNode();
        picture->image->setFiltering(QSGTexture::Linear);
        picture->appendChildNode(picture->image);
    }
    picture->image->setTexture(texture.get());
    picture->image->setRect(place);
    if (!part.isEmpty())
        picture->image->setSourceRect(part);
    picture->texture = std::move(texture);
    return picture;
}

QSGNode* updatePictureNode(QSGNode* node, const QQuickItem& item, qreal size, const QString& key,
                           const std::function<void(QPainter&, int side)>& paint) {
    const qreal scale = item.window()->effectiveDevicePixelRatio();
    const int side = std::max(1, qRound(size * scale));
    auto texture = sharedTexture(item.window(), QStringLiteral("%1 %2").arg(key).arg(side), [&] {
        QImage image(side, side, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        paint(painter, side);
        return image;
    });
    // The picture would be distorted if it wasn't drawn in the size of its texture.
    const qreal drawn = side / scale;
    const auto centred = [&](qreal length) { return std::round((length - drawn) / 2 * scale) / scale; };
    return updatePictureNode(node, item, {centred(item.width()), centred(item.height()), drawn, drawn},
                             std::move(texture));
}
