#pragma once

#include "TextPieces.h"
#include "TextView.h"

#include <QDeadlineTimer>

class QSGTransformNode;

/// Shows a long text of a message. Only the visible part is laid out and painted; the height of the rest is
/// estimated.
class ScrolledText : public TextView {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(bool, selectable)
    OBSERVED(QColor, selectionColor)
    OBSERVED(QColor, selectedTextColor)
    /// The address of the link under the mouse, or empty if the link's text is the address.
    DERIVED(QString, hiddenAddress)

public:
    explicit ScrolledText(QQuickItem* parent = nullptr);
    ~ScrolledText() override;

    QString selectedText() const;

protected:
    bool event(QEvent* event) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void updatePolish() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void hoverMoveEvent(QHoverEvent* event) override;
    void hoverLeaveEvent(QHoverEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    struct Piece {
        TextPiece content;
        int height = 0;
        /// Null unless the piece is in view or near it.
        std::unique_ptr<LaidOutText> page;
        /// The selection in the last painting; absent if the piece has to be painted again.
        std::optional<LaidOutText::Part> painted;
    };
    struct Pages;
    /// A position in the text.
    struct Place {
        int piece = 0;
        int position = 0;
        auto operator<=>(const Place&) const = default;
    };

    void write() override;
    void fit() override;
    void repaint() override;

    int gapBefore(size_t piece) const;
    int guessedHeight(const TextPiece& piece) const;
    void followWindow(QQuickWindow* window);
    QRectF visibleArea() const;
    void layOut(Piece& piece) const;
    int prepare(int ahead, QRectF& seen, const QDeadlineTimer& deadline);
    void paint(Piece& piece, QSGTransformNode& place, const LaidOutText::Part& selected) const;

    Place placeAt(const QPointF& point) const;
    /// Returns the layout at this point and the position in it, or null if nothing is laid out there.
    std::pair<const LaidOutText*, QPointF> pageAt(const QPointF& point) const;
    QString linkAt(const QPointF& point) const;
    LaidOutText::Part selectedIn(int piece) const;
    void select(const Place& from, const Place& to);
    void selectAll();

    std::vector<Piece> pieces;
    /// The width at which all lines are wrapped.
    int lineWidth = 0;
    QRectF shownArea;
    /// Some pieces aren't laid out or painted yet, and follow in the next frames.
    bool isBehind = false;
    /// How long pieces have been laid out since the last frame, in milliseconds.
    qint64 spent = 0;
    QMetaObject::Connection frames;
    /// The ends of the selection, in any order.
    Place anchor, cursor;
    QString pressedLink;
};
