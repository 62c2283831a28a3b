#pragma once

#include "PdfPages.h"

#include <QPointer>
#include <QQuickItem>

/// A page of a PDF. Nothing is drawn until the picture has been rendered.
class PdfPage : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    // `document` and `number` are set only once.
    OBSERVED(PdfPages*, document)
    OBSERVED(int, number)

public:
    explicit PdfPage(QQuickItem* parent = nullptr);
    ~PdfPage() override;

private:
    void componentComplete() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void requestPicture();

    /// May be deleted before this item.
    QPointer<PdfPages> pages;
    QImage picture;
};
