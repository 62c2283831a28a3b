#pragma once

#include <QColor>
#include <QPainterPath>
#include <QString>
#include <vector>

/// One edit that a person draws on a picture.
struct ScreenshotMark {
    enum class Tool { crop, blur, text, pen, box, arrow };

    Tool tool = Tool::pen;
    /// The points of the drag, as fractions of the picture's width and height.
    std::vector<QPointF> points;
    /// Only used for texts.
    QString text;

    bool operator==(const ScreenshotMark&) const = default;

    /// The outline on a canvas of that size.
    QPainterPath path(const QSizeF& canvas) const;
    /// The rectangle between the first and the last point, in whole pixels of the canvas.
    QRect rect(const QSize& canvas) const;

    static QColor color() { return QColor::fromRgbF(1, 0.17F, 0.14F); }
    /// The width of lines.
    static qreal width(const QSizeF& canvas);
};
