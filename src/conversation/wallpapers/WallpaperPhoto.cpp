#include "WallpaperPhoto.h"

#include "PictureNode.h"
#include "SharedTexture.h"

#include <QSGNode>

WallpaperPhoto::WallpaperPhoto(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    picture.onChange(this, &WallpaperPhoto::update);
}

WallpaperPhoto::~WallpaperPhoto() = default;

QRectF WallpaperPhoto::partAt(const QRectF& place) const {
    const QSizeF whole = image().size();
    const auto seen = size().scaled(whole, Qt::KeepAspectRatio);
    const qreal scale = seen.width() / width();
    return {(whole.width() - seen.width()) / 2 + place.x() * scale,
            (whole.height() - seen.height()) / 2 + place.y() * scale, place.width() * scale,
            place.height() * scale};
}

QSGNode* WallpaperPhoto::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    const auto shown = image();
    if (shown.isNull() || size().isEmpty()) {
        delete old;
        return nullptr;
    }
    const auto key = QStringLiteral("picture %1").arg(shown.cacheKey());
    return updatePictureNode(old, *this, boundingRect(), sharedTexture(window(), key, [&] { return shown; }),
                             partAt(boundingRect()));
}

#include "moc_WallpaperPhoto.cpp"
