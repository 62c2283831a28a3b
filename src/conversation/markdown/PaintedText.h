#pragma once

#include "Observed.h"
#include "StyledText.h"

#include <QColor>
#include <QQuickItem>
#include <QTextDocument>

/// Text of a message as one picture, no wider than it needs to be. Letters that a window has not shown before
/// cost many times more when each of them is drawn by itself.
class PaintedText : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(StyledText, text)
    /// The most that a line can take.
    OBSERVED(qreal, widest)
    OBSERVED(QString, family)
    OBSERVED(int, pixelSize)
    OBSERVED(QString, codeFamily)
    OBSERVED(QColor, color)
    OBSERVED(QColor, linkColor)
    OBSERVED(QColor, markerColor)
    /// A picture would be too high, or somebody has it read aloud: something else has to show it.
    DERIVED(bool, needsWords)

public:
    explicit PaintedText(QQuickItem* parent = nullptr);
    QString words() const { return document.toPlainText(); }

Q_SIGNALS:
    void linkOpened(const QString& link);

protected:
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    // Without a pointer that hovers, links are touched right here.
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    void write();
    void fit();
    void repaint();
    QString linkAt(const QPointF& place) const;
    QImage paint(qreal scale) const;

    QTextDocument document;
    qreal lineGap = 0;
    bool turned = false;
    /// What was painted is no longer right.
    bool isStale = true;
    std::vector<QPropertyNotifier> changes;
};
