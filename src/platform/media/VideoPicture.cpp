#include "VideoPicture.h"

#include <QQuickWindow>
#include <QSGImageNode>

VideoPicture::VideoPicture(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
}

void VideoPicture::setPlayer(MediaPlayer* player) {
    if (m_player == player)
        return;
    if (m_player)
        disconnect(m_player, nullptr, this, nullptr);
    m_player = player;
    if (player) {
        connect(player, &MediaPlayer::pictureChanged, this, &QQuickItem::update);
        connect(player, &QObject::destroyed, this, &QQuickItem::update);
    }
    update();
    Q_EMIT playerChanged();
}

QSGNode* VideoPicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* node = static_cast<QSGImageNode*>(old);
    const QImage picture = m_player ? m_player->picture() : QImage();
    if (picture.isNull() || size().isEmpty()) {
        delete node;
        return nullptr;
    }
    if (!node) {
        node = window()->createImageNode();
        node->setFiltering(QSGTexture::Linear);
        node->setOwnsTexture(true);
    }
    node->setTexture(window()->createTextureFromImage(picture, QQuickWindow::TextureIsOpaque));
    const QSizeF shown = QSizeF(picture.size()).scaled(size(), Qt::KeepAspectRatio);
    node->setRect({{(width() - shown.width()) / 2, (height() - shown.height()) / 2}, shown});
    return node;
}

#include "moc_VideoPicture.cpp"
