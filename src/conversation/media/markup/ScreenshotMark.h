#pragma once

#include <QColor>
#include <QPainterPath>
#include <QString>
#include <vector>

/// One edit that a person draws on a picture.
struct ScreenshotMark {
    enum class Tool { crop, blur, text, pen, box, arrow };

    Tool tool = Tool::pen;
    /// From where the drag began to where it is or ended, as parts of the picture's width and height.
    std::vector<QPointF> points;
    /// Of a text only.
    QString text;

    bool operator==(const ScreenshotMark&) const = default;

    /// The outline on a canvas of that size.
    QPainterPath path(const QSizeF& canvas) const;
    /// What lies between the first point and the last, in whole pixels of the canvas.
    QRect rect(const QSize& canvas) const;

    static QColor color() { return QColor::fromRgbF(1, 0.17F, 0.14F); }
    /// Of the lines.
    static qreal width(const QSizeF& canvas);
};
