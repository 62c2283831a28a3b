#pragma once

#include "Observed.h"

#include <QImage>
#include <QQuickItem>

/// The photo behind a chat. It fills the item, and is cropped equally at both sides.
class WallpaperPhoto : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// A QImage.
    OBSERVED(QVariant, picture)

public:
    explicit WallpaperPhoto(QQuickItem* parent = nullptr);
    ~WallpaperPhoto() override;

protected:
    QImage image() const { return picture.value().value<QImage>(); }
    /// The part of the picture that is visible at `place`, in pixels of the picture.
    QRectF partAt(const QRectF& place) const;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
};
