#pragma once

#include "TextView.h"

/// Draws a message's text as one picture. In Qt's own text items, each character that is new to the window
/// takes many times longer.
class PaintedText : public TextView {
    Q_OBJECT
    QML_ELEMENT
    /// The text needs another item, because it is too large for a picture, or because a screen reader is
    /// running.
    DERIVED(bool, needsWords)
    /// The mouse has moved over the text. It doesn't count if the text has scrolled below the mouse.
    OBSERVED(bool, pointed)

public:
    explicit PaintedText(QQuickItem* parent = nullptr);
    QString words() const { return page.words({0, page.end()}); }

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void hoverEnterEvent(QHoverEvent* event) override { followPointer(*event); }
    void hoverMoveEvent(QHoverEvent* event) override { followPointer(*event); }
    // Touchscreens have no pointer that moves over the text first, so links are opened here.
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    void write() override;
    void fit() override;
    void repaint() override;
    void followPointer(QHoverEvent& event);

    LaidOutText page;
    /// The text has to be painted again.
    bool isStale = true;
};
