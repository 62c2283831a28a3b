#pragma once

#include "Observed.h"

#include <QColor>
#include <QQuickItem>

/// A small sample of a wallpaper colour, with a ring around the chosen one.
class WallpaperSwatch : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// A `WallpaperTint`, or -1.
    OBSERVED(int, tint)
    OBSERVED(bool, selected)
    // Colours of the theme
    OBSERVED(QColor, ink)
    OBSERVED(QColor, secondary)

public:
    explicit WallpaperSwatch(QQuickItem* parent = nullptr);

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    void paint(QPainter& painter, qreal pixel) const;
};
