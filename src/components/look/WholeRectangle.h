#pragma once

#include <QtQuick/private/qquickrectangle_p.h>

/// Stands in for the rectangle of Qt in all views. Without a graphics card Qt puts round ones together from
/// parts, which don't meet where a pixel of the views is no whole number of the screen's: here they are
/// painted as one.
class WholeRectangle : public QQuickRectangle {
    Q_OBJECT
    QML_NAMED_ELEMENT(Rectangle)

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void itemChange(ItemChange change, const ItemChangeData& value) override;

private:
    bool isInParts() const;
};
