#include "PaintedTable.h"

#include "PictureNode.h"
#include "VisiblePart.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>
#include <QQuickWindow>
#include <QSGTexture>
#include <QSGTransformNode>
#include <QTextCursor>
#include <QTextDocument>
#include <cmath>
#include <map>

namespace {

/// The width and height of a tile. Also the distance from the visible part up to which tiles are painted.
constexpr int tileSide = 512;

} // namespace

/// Has no transformation of its own, see `ScrolledText::Pages`.
struct PaintedTable::Tiles : QSGTransformNode {
    std::map<std::pair<int, int>, QSGNode*> pictures;
};

PaintedTable::PaintedTable(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
}

PaintedTable::~PaintedTable() {
    disconnect(frames);
}

void PaintedTable::componentComplete() {
    QQuickItem::componentComplete();
    color.onChange(this, &PaintedTable::repaint);
    selectionColor.onChange(this, &PaintedTable::repaint);
    selectedTextColor.onChange(this, &PaintedTable::repaint);
    selectionStart.onChange(this, &PaintedTable::repaint);
    selectionEnd.onChange(this, &PaintedTable::repaint);
    connect(document->textDocument(), &QTextDocument::contentsChanged, this, &PaintedTable::repaint);
}

void PaintedTable::repaint() {
    isStale = true;
    update();
}

void PaintedTable::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemSceneChange)
        followWindow(data.window);
    if (change == ItemSceneChange || change == ItemDevicePixelRatioHasChanged)
        repaint();
    else if (change == ItemVisibleHasChanged)
        update();
    QQuickItem::itemChange(change, data);
}

void PaintedTable::followWindow(QQuickWindow* window) {
    disconnect(frames);
    if (window)
        // This signal comes early enough for `update` to affect the same frame.
        frames = connect(window, &QQuickWindow::afterAnimating, this, [this] {
            if (isVisible() && tilesInSight() != shown)
                update();
        });
}

/// Returns the columns and rows of the tiles that are in view or near it.
QRect PaintedTable::tilesInSight() const {
    const auto seen = visiblePart(*this, size());
    if (seen.isEmpty())
        return {};
    const auto near = seen.adjusted(-tileSide, -tileSide, tileSide, tileSide) & boundingRect();
    const auto first = [](qreal start) { return int(std::floor(start / tileSide)); };
    const auto last = [](qreal end) { return int(std::ceil(end / tileSide)) - 1; };
    return {QPoint(first(near.left()), first(near.top())), QPoint(last(near.right()), last(near.bottom()))};
}

QImage PaintedTable::paint(const QRectF& part) const {
    const qreal scale = window()->effectiveDevicePixelRatio();
    QImage image(QSize(int(std::ceil(part.width() * scale)), int(std::ceil(part.height() * scale))),
                 QImage::Format_ARGB32_Premultiplied);
    image.setDevicePixelRatio(scale);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.translate(-part.topLeft());
    QAbstractTextDocumentLayout::PaintContext context;
    context.clip = part;
    context.palette.setColor(QPalette::Text, color);
    if (selectionStart != selectionEnd) {
        QTextCursor selected(document->textDocument());
        selected.setPosition(selectionStart);
        selected.setPosition(selectionEnd, QTextCursor::KeepAnchor);
        QTextCharFormat marked;
        marked.setBackground(selectionColor.value());
        marked.setForeground(selectedTextColor.value());
        context.selections = {{selected, marked}};
    }
    document->textDocument()->documentLayout()->draw(&painter, context);
    return image;
}

QSGNode* PaintedTable::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    // Qt also calls this for invisible items.
    if (!isVisible())
        return old;
    auto* const tiles = old ? static_cast<Tiles*>(old) : new Tiles;
    shown = tilesInSight();
    std::erase_if(tiles->pictures, [&](const auto& tile) {
        const auto& [place, picture] = tile;
        if (!isStale && shown.contains(place.first, place.second))
            return false;
        tiles->removeChildNode(picture);
        delete picture;
        return true;
    });
    isStale = false;
    for (int column = shown.left(); column <= shown.right(); ++column) {
        for (int row = shown.top(); row <= shown.bottom(); ++row) {
            auto*& picture = tiles->pictures[{column, row}];
            if (picture)
                continue;
            const auto image =
                paint(QRectF(column * tileSide, row * tileSide, tileSide, tileSide) & boundingRect());
            picture = updatePictureNode(nullptr, *this,
                                        {QPointF(column, row) * tileSide, image.deviceIndependentSize()},
                                        std::shared_ptr<QSGTexture>(window()->createTextureFromImage(
                                            image, QQuickWindow::TextureHasAlphaChannel)));
            tiles->appendChildNode(picture);
        }
    }
    return tiles;
}

#include "moc_PaintedTable.cpp"
