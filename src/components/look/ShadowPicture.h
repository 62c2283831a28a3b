#pragma once

#include <QColor>
#include <QImage>
#include <QMargins>
#include <QQuickItem>

/// The soft shadow of a rounded rectangle that has the size of this item. The shadow extends beyond the item.
/// Its texture is drawn once for each shape, and stretched in the middle.
class ShadowPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER m_color WRITE setColor NOTIFY changed)
    Q_PROPERTY(qreal radius MEMBER m_radius WRITE setRadius NOTIFY changed)
    Q_PROPERTY(qreal blur MEMBER m_blur WRITE setBlur NOTIFY changed)
    Q_PROPERTY(qreal down MEMBER m_down WRITE setDown NOTIFY changed)
    /// Leaves out the area of the item, so that the shadow can be drawn above other items.
    Q_PROPERTY(bool hollow MEMBER m_hollow NOTIFY changed)

public:
    explicit ShadowPicture(QQuickItem* parent = nullptr);

    /// The shadow for any large item, in device pixels. Its corners have the size `corner`, and the sides
    /// between them are stretched.
    struct Frame {
        QImage image;
        int corner;
        /// How far the shadow extends beyond the item.
        QMargins around;
    };
    Frame frame(qreal scale) const;

    void setColor(const QColor& color);
    void setRadius(qreal radius);
    void setBlur(qreal blur);
    void setDown(qreal down);

Q_SIGNALS:
    void changed();

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void redraw();

    QColor m_color = Qt::black;
    qreal m_radius = 0;
    qreal m_blur = 0;
    qreal m_down = 0;
    bool m_hollow = false;
};
