#pragma once

#include <QColor>
#include <QImage>
#include <QMargins>
#include <QQuickItem>

/// The soft shadow of a rounded rectangle as large as this item. It lies around the item, is drawn once for
/// each form, and its middle stretches.
class ShadowPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER m_color WRITE setColor NOTIFY changed)
    Q_PROPERTY(qreal radius MEMBER m_radius WRITE setRadius NOTIFY changed)
    Q_PROPERTY(qreal blur MEMBER m_blur WRITE setBlur NOTIFY changed)
    Q_PROPERTY(qreal down MEMBER m_down WRITE setDown NOTIFY changed)
    /// It has a hole where the item is, and can lie above it.
    Q_PROPERTY(bool hollow MEMBER m_hollow NOTIFY changed)

public:
    explicit ShadowPicture(QQuickItem* parent = nullptr);

    /// The picture for any large item, in device pixels: its sides stretch between corners of that size.
    struct Frame {
        QImage image;
        int corner;
        /// How far it reaches beyond the item.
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
