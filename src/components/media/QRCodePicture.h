#pragma once

#include "Observed.h"

#include <QImage>
#include <QQuickItem>

/// Shows the QR code of a text, or nothing while there is none, with edges as sharp as the screen's pixels,
/// on a white plate that scanners can tell from what lies around it.
class QRCodePicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, text)

public:
    explicit QRCodePicture(QQuickItem* parent = nullptr);

private:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;

    QImage code;
    QPropertyNotifier textChange;
};
