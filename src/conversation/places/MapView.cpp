#include "MapView.h"

#include "CardPicture.h"
#include "Clock.h"
#include "PictureCache.h"
#include "PictureNode.h"
#include "SharedTexture.h"

#include <QQuickWindow>

namespace {

constexpr double closest = 60, farthest = 4'000'000;
/// Enough for several screens
constexpr size_t maxTiles = 200;

} // namespace

MapView::MapView(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    setClip(true);
    const auto follow = [this] {
        if (!moved)
            centre();
        else
            updateTiles();
    };
    latitude.onChange(this, follow);
    longitude.onChange(this, follow);
    metres.onChange(this, follow);
    dark.onChange(this, &MapView::polish);
}

MapView::~MapView() = default;

void MapView::componentComplete() {
    QQuickItem::componentComplete();
    centre();
}

void MapView::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (now.size() != before.size())
        updateTiles();
}

MapSection MapView::section() const {
    const double ratio = window() ? window()->effectiveDevicePixelRatio() : 1;
    return {middle, shown, size(), ratio};
}

void MapView::centre() {
    moved = false;
    middle = {latitude, longitude};
    shown = std::clamp(metres.value(), closest, farthest);
    updateTiles();
}

void MapView::move(qreal x, qreal y) {
    moved = true;
    middle = section().placeAt({width() / 2 - x, height() / 2 - y});
    updateTiles();
}

void MapView::zoom(qreal factor, const QPointF& around) {
    moved = true;
    const auto kept = section().placeAt(around);
    shown = std::clamp(shown / factor, closest, farthest);
    const auto way = section().pointOf(kept) - around;
    middle = section().placeAt(QPointF(width(), height()) / 2 + way);
    updateTiles();
}

void MapView::updateTiles() {
    if (!isComponentComplete() || size().isEmpty())
        return;
    const auto now = section();
    mark = now.pointOf({latitude, longitude});
    scale = now.pixelsPerMetre();
    if (tiles.size() > maxTiles)
        tiles.clear();
    for (const auto& tile : now.tiles())
        if (const auto url = tile.url(); tiles.try_emplace(url).second)
            scope.start(load(url));
    polish();
}

Task<> MapView::load(QUrl tile) {
    try {
        const auto picture = co_await PictureCache::shared().load(tile, {.size = {256, 256}});
        tiles[tile] = picture;
        polish();
        co_return;
    } catch (const std::exception&) {
    }
    // Wait before the tile may be requested again. Until then, its area stays plain.
    co_await sleepFor(5s);
    tiles.erase(tile);
}

void MapView::updatePolish() {
    if (size().isEmpty() || !window())
        return;
    const auto now = section();
    std::vector<QImage> pictures;
    for (const auto& tile : now.tiles()) {
        const auto known = tiles.find(tile.url());
        pictures.push_back(known == tiles.end() ? QImage() : known->second);
    }
    const auto drawn = now.draw(pictures, dark);
    const int corner = qRound(radius * window()->effectiveDevicePixelRatio());
    picture = cardPicture(drawn, {.size = drawn.size(), .radius = corner}, Qt::TopEdge);
    update();
}

QSGNode* MapView::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (picture.isNull()) {
        delete old;
        return nullptr;
    }
    const auto key = QStringLiteral("map %1").arg(picture.cacheKey());
    return updatePictureNode(old, *this, boundingRect(),
                             sharedTexture(window(), key, [this] { return picture; }));
}

#include "moc_MapView.cpp"
