#pragma once

#include "TextView.h"

/// Text of a message as one picture. Letters that a window has not shown before cost many times more when
/// each of them is drawn by itself.
class PaintedText : public TextView {
    Q_OBJECT
    QML_ELEMENT
    /// A picture would be too high, or somebody has it read aloud: something else has to show it.
    DERIVED(bool, needsWords)
    /// The pointer has moved over it. One that stands still where the text comes by wants nothing of it.
    OBSERVED(bool, pointed)

public:
    explicit PaintedText(QQuickItem* parent = nullptr);
    QString words() const { return page.words({0, page.end()}); }

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void hoverEnterEvent(QHoverEvent* event) override { followPointer(*event); }
    void hoverMoveEvent(QHoverEvent* event) override { followPointer(*event); }
    // Without a pointer that hovers, links are touched right here.
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    void write() override;
    void fit() override;
    void repaint() override;
    void followPointer(QHoverEvent& event);

    LaidOutText page;
    /// What was painted is no longer right.
    bool isStale = true;
};
