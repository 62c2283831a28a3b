#pragma once

#include "LaidOutText.h"
#include "Observed.h"

#include <QQuickItem>

/// Shows text of a message, no wider than it needs to be.
class TextView : public QQuickItem {
    Q_OBJECT
    QML_ANONYMOUS
    OBSERVED(StyledText, text)
    /// The most that a line can take.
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
    TextLook look() const;

    /// The text, or how it looks, is another one.
    virtual void write() = 0;
    virtual void fit() = 0;
    virtual void repaint() = 0;

    std::vector<QPropertyNotifier> changes;

private:
    void colorMarks();
};
