#pragma once

#include "WallpaperPhoto.h"

#include <QColor>

class QLinearGradient;

/// The photo behind a chat once more, over the ends of what moves before it, as `ChatScrollFade` does it with
/// a colour.
class WallpaperFade : public WallpaperPhoto {
    Q_OBJECT
    QML_ELEMENT
    /// Lies over the photo.
    OBSERVED(QColor, veil)
    OBSERVED(qreal, above)
    OBSERVED(qreal, below)
    /// How high the fade at the lower end is.
    OBSERVED(qreal, softness)

public:
    explicit WallpaperFade(QQuickItem* parent = nullptr);

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    QImage painted(const QRectF& place, const QLinearGradient& cover) const;
};
