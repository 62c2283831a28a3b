#pragma once

#include "Observed.h"

#include <QColor>
#include <QQuickItem>

/// A coloured disc with the initials of a name. The same name always has the same `colorIndex`.
class Initials : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, text)
    DERIVED(QString, letters)
    DERIVED(int, colorIndex)
    OBSERVED(QColor, discColor)

public:
    explicit Initials(QQuickItem* parent = nullptr);

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
};
