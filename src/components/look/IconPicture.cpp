#include "IconPicture.h"

#include "PictureNode.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGNode>
#include <QSvgRenderer>

namespace {

void paintIcon(QPainter& painter, int side, const QString& name, const QColor& color, bool mirrored) {
    QSvgRenderer icon(QStringLiteral(":/qt/qml/Vyn/components/icons/%1.svg").arg(name));
    if (!icon.isValid()) {
        qWarning("There is no icon named \"%s\"", qUtf8Printable(name));
        return;
    }
    if (mirrored) {
        painter.translate(side, 0);
        painter.scale(-1, 1);
    }
    icon.render(&painter, QRectF(0, 0, side, side));
    if (color.alpha() == 0)
        return;
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(0, 0, side, side, color);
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
    update();
    Q_EMIT changed();
}

void IconPicture::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemDevicePixelRatioHasChanged)
        update();
    QQuickItem::itemChange(change, data);
}

QSGNode* IconPicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (m_name.isEmpty() || m_size <= 0) {
        delete old;
        return nullptr;
    }
    const QString key =
        QStringLiteral("icon %1 %2 %3").arg(m_name).arg(m_color.rgba(), 0, 16).arg(m_mirrored);
    return updatePictureNode(old, *this, m_size, key, [this](QPainter& painter, int side) {
        paintIcon(painter, side, m_name, m_color, m_mirrored);
    });
}

#include "moc_IconPicture.cpp"
