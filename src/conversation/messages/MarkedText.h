#pragma once

#include "Observed.h"

#include <QQuickItem>
#include <QTextLayout>

/// A text of a few lines in which the words that it was found by are marked. It is one picture, so that a
/// list of many scrolls well, and knows no markup that a message could bring.
class MarkedText : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, text)
    /// What is marked in it.
    OBSERVED(QString, query)
    OBSERVED(int, maximumLineCount)
    /// Has an implicit width, for those that are no wider than their text.
    OBSERVED(bool, hugging)
    /// One of `Theme.textStyles`.
    OBSERVED(QVariantMap, look)
    OBSERVED(int, weight)
    OBSERVED(QColor, color)
    OBSERVED(QColor, markedColor)
    OBSERVED(QColor, markColor)

public:
    explicit MarkedText(QQuickItem* parent = nullptr);

protected:
    void componentComplete() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;

private:
    using Layout = std::unique_ptr<QTextLayout>;

    void arrange();
    bool fill(qsizetype length, int most);
    QString words(qsizetype length);
    Layout layout(const QString& words, qsizetype start, QTextOption::WrapMode wrap) const;
    Layout lastLine(const QString& words, qsizetype start) const;
    qreal naturalWidth(const QString& words) const;
    void repaint();
    QImage picture(qreal scale) const;

    QFont font;
    QList<QTextLayout::FormatRange> marks;
    Layout lines;
    /// In place of the last line, where the text goes on.
    Layout cut;
    /// By how much the lines stand lower than they are laid out.
    qreal lowered = 0;
    std::vector<QPropertyNotifier> changes;
    bool isStale = true;
};
