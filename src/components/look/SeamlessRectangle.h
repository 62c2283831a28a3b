#pragma once

#include <QtQuick/private/qquickrectangle_p.h>

/// Replaces Qt's `Rectangle` in all views. Without a graphics card, Qt draws rounded rectangles in several
/// parts, with gaps between them at scales such as 125 %. This class paints them in one piece.
class SeamlessRectangle : public QQuickRectangle {
    Q_OBJECT
    QML_NAMED_ELEMENT(Rectangle)

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void itemChange(ItemChange change, const ItemChangeData& value) override;

private:
    bool isInParts() const;
};
