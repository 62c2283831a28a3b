#pragma once

#include "Observed.h"

#include <QQuickItem>
#include <QTextLayout>

/// A text of a few lines in which the words of a search are highlighted. It is painted as a picture, so that
/// long lists scroll well, and ignores markup in messages.
class HighlightedText : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, text)
    /// The words to highlight.
    OBSERVED(QString, query)
    OBSERVED(int, maximumLineCount)
    /// Calculates an implicit width, for items that are as wide as their text.
    OBSERVED(bool, fitsContent)
    /// One of `Theme.textStyles`.
    OBSERVED(QVariantMap, look)
    OBSERVED(int, weight)
    OBSERVED(QColor, color)
    OBSERVED(QColor, markedColor)
    OBSERVED(QColor, markColor)

public:
    explicit HighlightedText(QQuickItem* parent = nullptr);

protected:
    void componentComplete() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;

private:
    using Layout = std::unique_ptr<QTextLayout>;

    void arrange();
    bool fill(qsizetype length, int maximum);
    QString words(qsizetype length);
    Layout layout(const QString& words, qsizetype start, QTextOption::WrapMode wrap) const;
    Layout lastLine(const QString& words, qsizetype start) const;
    qreal naturalWidth(const QString& words) const;
    void repaint();
    QImage picture(qreal scale) const;

    QFont font;
    QList<QTextLayout::FormatRange> marks;
    Layout lines;
    /// Replaces the last line if the text is too long, and ends with an ellipsis.
    Layout cut;
    /// How much lower the lines are painted, so that the baseline is on a whole pixel.
    qreal verticalShift = 0;
    bool isStale = true;
};
