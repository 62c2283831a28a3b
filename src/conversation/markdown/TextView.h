#pragma once

#include "LaidOutText.h"
#include "Observed.h"

#include <QQuickItem>

/// Base class of items that show a message's text, no wider than necessary.
class TextView : public QQuickItem {
    Q_OBJECT
    QML_ANONYMOUS
    OBSERVED(StyledText, text)
    /// The maximum width of a line.
    OBSERVED(qreal, widest)
    OBSERVED(QString, family)
    OBSERVED(int, pixelSize)
    OBSERVED(QString, codeFamily)
    OBSERVED(QColor, color)
    OBSERVED(QColor, linkColor)
    OBSERVED(QColor, markerColor)

public:
    using QQuickItem::QQuickItem;

Q_SIGNALS:
    void linkOpened(const QString& link);

protected:
    void componentComplete() override;
    MessageTextStyle textStyle() const;

    /// Called when the text or its formatting has changed.
    virtual void write() = 0;
    virtual void fit() = 0;
    virtual void repaint() = 0;

private:
    void colorMarks();
};
