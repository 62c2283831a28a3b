#include "IconPicture.h"

#include "SharedTexture.h"

#include <QFile>
#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>
#include <QSvgRenderer>

namespace {

struct IconNode : QSGNode {
    std::shared_ptr<QSGTexture> texture;
    QSGImageNode* image = nullptr;
};

QImage drawIcon(const QString& name, int side, const QColor& color, bool mirrored) {
    QImage picture(side, side, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QSvgRenderer icon(QStringLiteral(":/qt/qml/Vyn/components/icons/%1.svg").arg(name));
    if (!icon.isValid()) {
        qWarning("There is no icon named \"%s\"", qUtf8Printable(name));
        return picture;
    }
    QPainter painter(&picture);
    icon.render(&painter);
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(picture.rect(), color);
    painter.end();
    return mirrored ? picture.mirrored(true, false) : picture;
}

} // namespace

IconPicture::IconPicture(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
}

void IconPicture::setName(const QString& name) {
    if (m_name == name)
        return;
    m_name = name;
    redraw();
}

void IconPicture::setSize(qreal size) {
    if (m_size == size)
        return;
    m_size = size;
    setImplicitSize(size, size);
    redraw();
}

void IconPicture::setColor(const QColor& color) {
    if (m_color == color)
        return;
    m_color = color;
    redraw();
}

void IconPicture::setMirrored(bool mirrored) {
    if (m_mirrored == mirrored)
        return;
    m_mirrored = mirrored;
    redraw();
}

void IconPicture::redraw() {
    m_stale = true;
    update();
    Q_EMIT changed();
}

void IconPicture::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemDevicePixelRatioHasChanged) {
        m_stale = true;
        update();
    }
    QQuickItem::itemChange(change, data);
}

QSGNode* IconPicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* node = static_cast<IconNode*>(old);
    if (m_name.isEmpty() || m_size <= 0) {
        delete node;
        m_stale = true;
        return nullptr;
    }
    if (!node) {
        node = new IconNode;
        node->image = window()->createImageNode();
        node->image->setFiltering(QSGTexture::Linear);
        node->appendChildNode(node->image);
        m_stale = true;
    }
    if (m_stale) {
        const int side = qRound(m_size * window()->effectiveDevicePixelRatio());
        const QString key = QStringLiteral("icon %1 %2 %3 %4")
                                .arg(m_name)
                                .arg(side)
                                .arg(m_color.rgba(), 0, 16)
                                .arg(m_mirrored);
        auto texture =
            sharedTexture(window(), key, [&] { return drawIcon(m_name, side, m_color, m_mirrored); });
        node->image->setTexture(texture.get());
        node->texture = std::move(texture);
        m_stale = false;
    }
    node->image->setRect((width() - m_size) / 2, (height() - m_size) / 2, m_size, m_size);
    return node;
}

#include "moc_IconPicture.cpp"
