#pragma once

#include "TextPieces.h"
#include "TextView.h"

#include <QDeadlineTimer>

class QSGTransformNode;

/// A long text of a message. Only what is in sight of it is laid out and painted; the rest takes about the
/// room that it needs.
class ScrolledText : public TextView {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(bool, selectable)
    OBSERVED(QColor, selectionColor)
    OBSERVED(QColor, selectedTextColor)
    /// Of the link under the pointer; empty when its words say it.
    DERIVED(QString, addressBehind)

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
        /// While it is in sight.
        std::unique_ptr<LaidOutText> page;
        /// What was painted, if that is still right.
        std::optional<LaidOutText::Part> painted;
    };
    struct Pages;
    /// A place in the text.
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
    QRectF sight() const;
    void layOut(Piece& piece) const;
    int prepare(int ahead, QRectF& seen, const QDeadlineTimer& deadline);
    void paint(Piece& piece, QSGTransformNode& place, const LaidOutText::Part& selected) const;

    Place placeAt(const QPointF& point) const;
    /// What is laid out there, if anything is, and the point in it.
    std::pair<const LaidOutText*, QPointF> pageAt(const QPointF& point) const;
    QString linkAt(const QPointF& point) const;
    LaidOutText::Part selectedIn(int piece) const;
    void select(const Place& from, const Place& to);
    void selectAll();

    std::vector<Piece> pieces;
    /// Of all lines.
    int lineWidth = 0;
    QRectF shownSight;
    /// Some of what is to be seen comes with the next frames.
    bool isBehind = false;
    QMetaObject::Connection frames;
    /// The selection goes from the one to the other, in either direction.
    Place anchor, cursor;
    QString pressedLink;
};
