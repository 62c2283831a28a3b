#pragma once

#include "Observed.h"
#include "ScreenshotEditorModel.h"

#include <QQuickPaintedItem>

/// Covers the picture in the editor. It handles the mouse, and shows the marks that the picture doesn't
/// contain yet.
class MarkCanvas : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ScreenshotEditorModel* editor MEMBER editor WRITE setEditor REQUIRED)

public:
    explicit MarkCanvas(QQuickItem* parent = nullptr);

    void paint(QPainter* painter) override;

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseUngrabEvent() override;

private:
    void setEditor(ScreenshotEditorModel* changed);
    void drag(const QPointF& place);

    ScreenshotEditorModel* editor = nullptr;
    QPointF start;
    bool isDragged = false;
};
