#pragma once

#include "Observed.h"

#include <QQuickItem>
#include <QQuickTextDocument>

/// Paints the visible part of a table that a TextEdit has laid out. The TextEdit itself would draw a long
/// table again in each frame while it scrolls, which takes longer than the frame.
class PaintedTable : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QQuickTextDocument*, document)
    OBSERVED(QColor, color)
    OBSERVED(QColor, selectionColor)
    OBSERVED(QColor, selectedTextColor)
    OBSERVED(int, selectionStart)
    OBSERVED(int, selectionEnd)

public:
    explicit PaintedTable(QQuickItem* parent = nullptr);
    ~PaintedTable() override;

protected:
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;

private:
    struct Tiles;

    void repaint();
    void followWindow(QQuickWindow* window);
    QRect tilesInSight() const;
    QImage paint(const QRectF& part) const;

    QMetaObject::Connection frames;
    /// The tiles that are painted.
    QRect shown;
    /// All tiles have to be painted again.
    bool isStale = true;
};
