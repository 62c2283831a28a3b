#pragma once

#include <QImage>
#include <QPointF>
#include <QString>
#include <QUrl>
#include <vector>

/// A position in degrees.
struct MapPlace {
    double latitude;
    double longitude;
    bool operator==(const MapPlace&) const = default;

    bool isValid() const;
};

/// A section of the world, made of map tiles.
class MapSection {
public:
    /// Shows at least this many metres in both directions. `size` is in logical pixels, and `ratio` is the
    /// device pixel ratio.
    MapSection(const MapPlace& centre, double metres, QSizeF size, double ratio);

    struct Tile {
        int zoom;
        int column;
        int row;
        /// The area in the picture, in physical pixels.
        QRectF place;

        QUrl url() const;
    };
    /// The tiles that cover the section. There are none above and below the map of the world.
    std::vector<Tile> tiles() const;

    // Points are in logical pixels.
    QPointF pointOf(const MapPlace& place) const;
    MapPlace placeAt(const QPointF& point) const;
    double pixelsPerMetre() const;

    /// Draws the pictures of `tiles`, in the same order. If a picture is null, its area stays plain.
    QImage draw(const std::vector<QImage>& pictures, bool dark) const;

private:
    QSizeF size;
    double ratio;
    /// The size of the whole world in physical pixels.
    double world;
    double latitude;
    QPointF centre;
};
