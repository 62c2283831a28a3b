#pragma once

#include <QImage>
#include <QPointF>
#include <QString>
#include <QUrl>
#include <vector>

/// Degrees of latitude and longitude.
struct MapPlace {
    double latitude;
    double longitude;
    bool operator==(const MapPlace&) const = default;

    /// There is such a place.
    bool isValid() const;
};

/// A piece of the world, as tiles make it up.
class MapSection {
public:
    /// Every side shows at least that many metres. `size` counts logical pixels, of which each has `ratio`
    /// own.
    MapSection(const MapPlace& centre, double metres, QSizeF size, double ratio);

    struct Tile {
        int zoom;
        int column;
        int row;
        /// In the picture, in its own pixels.
        QRectF place;

        QUrl url() const;
    };
    /// Those that cover it. Outside of the map, above and below, there are none.
    std::vector<Tile> tiles() const;

    // In logical pixels.
    QPointF pointOf(const MapPlace& place) const;
    MapPlace placeAt(const QPointF& point) const;
    double pixelsPerMetre() const;

    /// The pictures in the order of `tiles`; a null one leaves its place plain.
    QImage draw(const std::vector<QImage>& pictures, bool dark) const;

private:
    QSizeF size;
    double ratio;
    /// Own pixels for the whole world.
    double world;
    double latitude;
    QPointF centre;
};
