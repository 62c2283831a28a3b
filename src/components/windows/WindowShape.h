#pragma once

#include <QQuickItem>

/// Cuts everything that was drawn below it to a rectangle with round corners, so that the desktop shows
/// around it. Works without drawing the window into a texture first.
class WindowShape : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(qreal radius MEMBER radius NOTIFY shapeChanged)
    /// How far the rectangle lies inside the item.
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
