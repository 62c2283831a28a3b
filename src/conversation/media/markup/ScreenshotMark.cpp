#include "ScreenshotMark.h"

#include <QLineF>
#include <cmath>

namespace {

QPointF onCanvas(const QPointF& point, const QSizeF& canvas) {
    return {point.x() * canvas.width(), point.y() * canvas.height()};
}

void addArrow(QPainterPath& path, const QPointF& start, const QPointF& end, qreal width) {
    path.lineTo(end);
    const auto way = end - start;
    const auto direction = std::atan2(way.y(), way.x());
    const auto head = std::min(5 * width, 0.45 * QLineF(start, end).length());
    for (const auto angle : {direction - 0.54, direction + 0.54}) {
        path.moveTo(end);
        path.lineTo(end - QPointF(std::cos(angle), std::sin(angle)) * head);
    }
}

} // namespace

QPainterPath ScreenshotMark::path(const QSizeF& canvas) const {
    QPainterPath path;
    if (points.empty())
        return path;
    const auto start = onCanvas(points.front(), canvas);
    const auto end = onCanvas(points.back(), canvas);
    path.moveTo(start);
    switch (tool) {
    case Tool::text:
        break;
    case Tool::pen:
        for (const auto& point : points)
            path.lineTo(onCanvas(point, canvas));
        break;
    case Tool::crop:
    case Tool::blur:
    case Tool::box:
        path.addRect(QRectF(start, end).normalized());
        break;
    case Tool::arrow:
        addArrow(path, start, end, width(canvas));
        break;
    }
    return path;
}

QRect ScreenshotMark::rect(const QSize& canvas) const {
    if (points.empty())
        return {};
    const QRectF marked(onCanvas(points.front(), canvas), onCanvas(points.back(), canvas));
    return marked.normalized().toAlignedRect() & QRect(QPoint(), canvas);
}

qreal ScreenshotMark::width(const QSizeF& canvas) {
    return 0.005 * std::max(canvas.width(), canvas.height());
}
