#include "ShownPicture.h"

#include "PictureNode.h"
#include "SharedTexture.h"

#include <QSGNode>

ShownPicture::ShownPicture(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
}

ShownPicture::~ShownPicture() = default;

void ShownPicture::show(const QVariant& picture) {
    const auto changed = picture.value<QImage>();
    if (changed.cacheKey() == image.cacheKey())
        return;
    image = changed;
    setImplicitSize(image.width(), image.height());
    update();
    Q_EMIT pictureChanged();
}

QSGNode* ShownPicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (image.isNull() || size().isEmpty()) {
        delete old;
        return nullptr;
    }
    const auto key = QStringLiteral("picture %1").arg(image.cacheKey());
    return updatePictureNode(old, *this, boundingRect(),
                             sharedTexture(window(), key, [this] { return image; }));
}

#include "moc_ShownPicture.cpp"
