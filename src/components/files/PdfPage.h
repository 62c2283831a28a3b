#pragma once

#include "PdfPages.h"

#include <QPointer>
#include <QQuickItem>

/// One page of a PDF, on white while it is being drawn.
class PdfPage : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    // Both stay as they are.
    OBSERVED(PdfPages*, document)
    OBSERVED(int, number)

public:
    explicit PdfPage(QQuickItem* parent = nullptr);
    ~PdfPage() override;

private:
    void componentComplete() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void ask();

    /// It may go first.
    QPointer<PdfPages> pages;
    QImage picture;
};
