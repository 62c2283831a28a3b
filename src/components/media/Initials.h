#pragma once

#include "Observed.h"

#include <QColor>
#include <QQuickItem>

/// The coloured disc that stands for somebody without a picture, and the letters to put on it. The same name
/// always gets the same place among the colours.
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

private:
    QPropertyNotifier m_letters;
    QPropertyNotifier m_color;
};
