#include "VisibleRange.h"

#include <QQuickWindow>
#include <cmath>

VisibleRange::VisibleRange(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemObservesViewport);
}

void VisibleRange::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemSceneChange) {
        disconnect(frames);
        if (data.window) {
            frames = connect(data.window, &QQuickWindow::afterAnimating, this, &VisibleRange::updateRange);
            updateRange();
        }
    }
    QQuickItem::itemChange(change, data);
}

void VisibleRange::updateRange() {
    const auto* const viewport = viewportItem();
    if (!viewport)
        return;
    const auto seen = mapRectFromItem(viewport, viewport->boundingRect());
    // Change the range in steps, because each change creates and deletes content during scrolling.
    const double step = std::max(seen.height() / 2, 1.0);
    start = (std::floor(seen.top() / step) - 2) * step;
    end = (std::ceil(seen.bottom() / step) + 2) * step;
}

#include "moc_VisibleRange.cpp"
