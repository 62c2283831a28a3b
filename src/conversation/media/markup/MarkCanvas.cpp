#include "MarkCanvas.h"

#include <QCursor>
#include <QLineF>
#include <QPainter>

MarkCanvas::MarkCanvas(QQuickItem* parent)
    : QQuickPaintedItem(parent) {
    setAcceptedMouseButtons(Qt::LeftButton);
    setKeepMouseGrab(true);
    setCursor(Qt::CrossCursor);
    setAntialiasing(true);
}

void MarkCanvas::setEditor(ScreenshotEditorModel* changed) {
    editor = changed;
    connect(editor, &ScreenshotEditorModel::unseenMarksChanged, this, [this] { update(); });
}

void MarkCanvas::paint(QPainter* painter) {
    for (const auto& mark : editor->unseenMarks()) {
        QPen pen(ScreenshotMark::color(), ScreenshotMark::width(size()), Qt::SolidLine, Qt::RoundCap,
                 Qt::RoundJoin);
        if (mark.tool == ScreenshotMark::Tool::crop || mark.tool == ScreenshotMark::Tool::blur) {
            painter->fillRect(mark.rect(size().toSize()), QColor::fromRgbF(1, 1, 1, 0.18F));
            pen.setWidthF(1.5);
            pen.setDashPattern({5 / 1.5, 4 / 1.5});
        }
        painter->strokePath(mark.path(size()), pen);
    }
}

void MarkCanvas::mousePressEvent(QMouseEvent* event) {
    if (!editor->isCropShown()) {
        event->ignore();
        return;
    }
    start = event->position();
    isDragged = false;
    if (ScreenshotMark::Tool(editor->tool.value()) == ScreenshotMark::Tool::text)
        drag(start);
}

void MarkCanvas::mouseMoveEvent(QMouseEvent* event) {
    if (isDragged || QLineF(start, event->position()).length() >= 1)
        drag(event->position());
}

void MarkCanvas::mouseReleaseEvent(QMouseEvent*) {
    editor->drop(size());
}

void MarkCanvas::mouseUngrabEvent() {
    editor->forgetDrag();
}

void MarkCanvas::drag(const QPointF& place) {
    isDragged = true;
    editor->drag(start, place, size());
}

#include "moc_MarkCanvas.cpp"
