#pragma once

#include "WallpaperPhoto.h"

#include <QColor>

class QLinearGradient;

/// Like `ChatScrollFade`, but for a photo, which it paints again over both ends of the list.
class WallpaperFade : public WallpaperPhoto {
    Q_OBJECT
    QML_ELEMENT
    /// Painted over the photo.
    OBSERVED(QColor, veil)
    OBSERVED(qreal, above)
    OBSERVED(qreal, below)
    /// The height of the fade at the lower end.
    OBSERVED(qreal, softness)

public:
    explicit WallpaperFade(QQuickItem* parent = nullptr);

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    QImage painted(const QRectF& place, const QLinearGradient& cover) const;
};
