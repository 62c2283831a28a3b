#include "MapPicture.h"

#include "CardPicture.h"
#include "Clock.h"
#include "MapSection.h"
#include "PictureThreads.h"

#include <QQuickWindow>
#include <algorithm>

namespace {

constexpr double metresShown = 750;

/// Loads all tiles of the section, in their order. Tiles that can't be loaded are null. Throws if that
/// applies to all of them.
Task<std::vector<QImage>> tilesOf(MapSection section) {
    std::vector<SharedTask<QImage>> loads;
    for (const auto& tile : section.tiles())
        loads.emplace_back(PictureCache::shared().load(tile.url(), {.size = {256, 256}}));
    std::vector<QImage> tiles;
    std::exception_ptr reason;
    bool isMap = false;
    for (const auto& load : loads)
        try {
            tiles.push_back(co_await load.value());
            isMap = true;
        } catch (const std::exception&) {
            reason = std::current_exception();
            tiles.emplace_back();
        }
    if (!isMap && reason)
        std::rethrow_exception(reason);
    co_return tiles;
}

ScaledPictureCache& mapsShown() {
    static ScaledPictureCache pictures(4 << 20);
    return pictures;
}

} // namespace

MapPicture::MapPicture(QQuickItem* parent)
    : LoadedPicture(parent) {
    latitude.onChange(this, &MapPicture::load);
    longitude.onChange(this, &MapPicture::load);
    dark.onChange(this, &MapPicture::load);
}

QString MapPicture::name() const {
    return QStringLiteral("%1 %2 %3").arg(latitude, 0, 'f', 6).arg(longitude, 0, 'f', 6).arg(dark);
}

QImage MapPicture::cached(const PictureForm& form) const {
    return mapsShown().cached(name(), form);
}

Task<QImage> MapPicture::read(PictureForm form) {
    // Don't load maps that are skipped by turning the pages quickly.
    co_await sleepFor(220ms);
    const auto key = name();
    const double ratio = window()->effectiveDevicePixelRatio();
    const MapSection section({latitude, longitude}, metresShown, QSizeF(form.size) / ratio, ratio);
    const auto tiles = co_await tilesOf(section);
    const auto picture = co_await onPictureThread([section, tiles, form, dark = dark.value()] {
        return cardPicture(section.draw(tiles, dark), form, Qt::BottomEdge);
    });
    // Don't cache a map with gaps, so that it is loaded again the next time.
    if (std::ranges::none_of(tiles, &QImage::isNull))
        mapsShown().insert(key, form, picture);
    co_return picture;
}

#include "moc_MapPicture.cpp"
