#pragma once

#include "Observed.h"
#include "VideoSource.h"

#include <QPointer>
#include <QQuickPaintedItem>

/// A small picture of the user's own camera, mirrored horizontally.
class SelfView : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(VideoSource*, source)
    OBSERVED(double, radius)

public:
    explicit SelfView(QQuickItem* parent = nullptr);

    void paint(QPainter* painter) override;

private:
    QMetaObject::Connection pictures;
};
