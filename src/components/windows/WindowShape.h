#pragma once

#include <QQuickItem>

/// Cuts everything below it to a rectangle with round corners, so that the desktop is visible around it.
/// Unlike a layer, this doesn't draw the window into a texture first.
class WindowShape : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(qreal radius MEMBER radius NOTIFY shapeChanged)
    /// The distance between the item's edges and the rectangle.
    Q_PROPERTY(qreal inset MEMBER inset NOTIFY shapeChanged)

public:
    explicit WindowShape(QQuickItem* parent = nullptr);

Q_SIGNALS:
    void shapeChanged();

private:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;

    qreal radius = 0;
    qreal inset = 0;
};
