#pragma once

#include "Observed.h"
#include "VideoSource.h"

#include <QPointer>
#include <QQuickPaintedItem>

/// The person as they see themselves in a call: small, and the wrong way round as in a mirror.
class CallMirror : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    /// Null for none.
    OBSERVED(VideoSource*, source)
    OBSERVED(double, radius)

public:
    explicit CallMirror(QQuickItem* parent = nullptr);

    void paint(QPainter* painter) override;

private:
    QMetaObject::Connection pictures;
    QPropertyNotifier change;
};
