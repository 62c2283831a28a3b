#pragma once

#include "Observed.h"

#include <QColor>
#include <QQuickItem>

/// The small tail at a lower corner of a bubble: at the left one, or at the right one when mirrored.
class BubbleTail : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QColor, color)
    OBSERVED(bool, mirrored)

public:
    explicit BubbleTail(QQuickItem* parent = nullptr);

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
};
