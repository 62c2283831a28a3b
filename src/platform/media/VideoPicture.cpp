#include "VideoPicture.h"

#include "PictureTexture.h"

#include <QQuickWindow>
#include <QSGImageNode>

VideoPicture::VideoPicture(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    fills.onChange(this, &VideoPicture::update);
}

void VideoPicture::setSource(VideoSource* source) {
    if (m_source == source)
        return;
    if (m_source)
        disconnect(m_source, nullptr, this, nullptr);
    m_source = source;
    if (source) {
        connect(source, &VideoSource::pictureChanged, this, &QQuickItem::update);
        connect(source, &QObject::destroyed, this, &QQuickItem::update);
    }
    update();
    Q_EMIT sourceChanged();
}

QSGNode* VideoPicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* node = static_cast<QSGImageNode*>(old);
    const QImage picture = m_source ? m_source->picture() : QImage();
    if (picture.isNull() || size().isEmpty()) {
        delete node;
        return nullptr;
    }
    if (!node) {
        node = window()->createImageNode();
        node->setFiltering(QSGTexture::Linear);
        node->setOwnsTexture(true);
    }
    node->setTexture(pictureTexture(*window(), picture));
    if (fills) {
        const QSizeF seen = size().scaled(picture.size(), Qt::KeepAspectRatio);
        node->setSourceRect(
            {{(picture.width() - seen.width()) / 2, (picture.height() - seen.height()) / 2}, seen});
        node->setRect(boundingRect());
    } else {
        const QSizeF shown = QSizeF(picture.size()).scaled(size(), Qt::KeepAspectRatio);
        node->setSourceRect({{0, 0}, picture.size()});
        const QRectF place({(width() - shown.width()) / 2, (height() - shown.height()) / 2}, shown);
        // Round to whole pixels, because otherwise a line of the background would be visible at the edges.
        node->setRect(place.toAlignedRect());
    }
    return node;
}

#include "moc_VideoPicture.cpp"
