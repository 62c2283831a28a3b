#pragma once

#include <QColor>
#include <QQuickItem>

/// One of the program's icons, drawn in one colour, or in its own colours if `color` is transparent. Icons
/// that look the same share a texture.
class IconPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString name MEMBER m_name WRITE setName NOTIFY changed)
    Q_PROPERTY(qreal size MEMBER m_size WRITE setSize NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER m_color WRITE setColor NOTIFY changed)
    /// Flipped horizontally, for right-to-left languages.
    Q_PROPERTY(bool mirrored MEMBER m_mirrored WRITE setMirrored NOTIFY changed)

public:
    explicit IconPicture(QQuickItem* parent = nullptr);

    void setName(const QString& name);
    void setSize(qreal size);
    void setColor(const QColor& color);
    void setMirrored(bool mirrored);

Q_SIGNALS:
    void changed();

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void redraw();

    QString m_name;
    qreal m_size = 0;
    QColor m_color = Qt::black;
    bool m_mirrored = false;
};
