#pragma once

#include "Observed.h"

#include <QImage>
#include <QQuickItem>

/// Shows the QR code of a text, aligned to the pixels of the screen. The white background lets scanners
/// recognise the code.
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
};
