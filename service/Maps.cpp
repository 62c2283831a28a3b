#include "Areas.h"
#include "Service.h"

#include <QBuffer>
#include <QPainter>
#include <QPainterPath>
#include <cmath>

namespace service {

namespace {

constexpr int side = 256;
constexpr double sea = 0.47;

/// A pseudorandom number from 0 to 1, which is always the same for the same place.
double chance(qint64 x, qint64 y, quint64 seed) {
    quint64 value =
        quint64(x) * 0x9E3779B97F4A7C15 ^ quint64(y) * 0xC2B2AE3D27D4EB4F ^ seed * 0x165667B19E3779F9;
    value = (value ^ value >> 29) * 0xBF58476D1CE4E5B9;
    value = (value ^ value >> 32) * 0x94D049BB133111EB;
    return double((value ^ value >> 31) >> 11) / double(1LL << 53);
}

double blend(double upperLeft, double upperRight, double lowerLeft, double lowerRight, double x, double y) {
    return std::lerp(std::lerp(upperLeft, upperRight, x), std::lerp(lowerLeft, lowerRight, x), y);
}

/// The height of the land, as a sum of hills of different sizes: from 2^first hills around the world to the
/// smallest ones that are visible at this zoom level. Coordinates go from 0 to 1.
double height(QPointF place, int zoom, int first, quint64 seed) {
    const auto soft = [](double part) { return part * part * (3 - 2 * part); };
    double sum = 0, weight = 1, all = 0;
    for (int level = first; level <= zoom + 5; ++level, weight *= 0.55) {
        const auto spot = place * std::ldexp(1.0, level);
        const auto left = qint64(std::floor(spot.x())), top = qint64(std::floor(spot.y()));
        const auto at = [&](int right, int down) {
            return chance((left + right) & ((1LL << level) - 1), top + down, seed + quint64(level));
        };
        sum += weight * blend(at(0, 0), at(1, 0), at(0, 1), at(1, 1), soft(spot.x() - double(left)),
                              soft(spot.y() - double(top)));
        all += weight;
    }
    return sum / all;
}

void drawLand(QImage& picture, int zoom, QPointF origin, double size) {
    // Heights are calculated for every fourth pixel, and interpolated in between.
    constexpr int step = 4, samples = side / step + 1;
    double land[samples][samples], wood[samples][samples];
    for (int y = 0; y < samples; ++y)
        for (int x = 0; x < samples; ++x) {
            const auto place = origin + QPointF(x, y) * size / (samples - 1);
            // Rivers follow the lines of medium height in a second, invisible landscape.
            const double river = zoom < 11 ? 1 : std::abs(height(place, zoom, 11, 5) - 0.5) * 6 - 0.06;
            land[y][x] = std::min(height(place, zoom, 3, 1) - sea, river);
            wood[y][x] = zoom < 11 ? 0 : height(place, zoom, 14, 2);
        }
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const auto at = [&](const double(&field)[samples][samples]) {
                const auto *above = field[y / step] + x / step, *below = field[y / step + 1] + x / step;
                return blend(above[0], above[1], below[0], below[1], double(x % step) / step,
                             double(y % step) / step);
            };
            const double dry = at(land);
            reinterpret_cast<QRgb*>(picture.scanLine(y))[x] = dry < 0           ? 0xffaad3e6
                                                              : dry < 0.0012    ? 0xffefe6c8
                                                              : at(wood) > 0.62 ? 0xffcfe6bd
                                                                                : 0xfff3f0ea;
        }
}

struct Road {
    /// The world has 2^level of these roads in each direction.
    int level;
    int fromZoom;
    /// In pixels, at zoom level 16.
    double width;
    QColor fill;
    QColor edge;
};
const Road roads[] = {{18, 15, 5, 0xffffff, 0xd9d5cd},
                      {16, 13, 8, 0xffffff, 0xcfcac0},
                      {13, 11, 11, 0xfbe7a8, 0xdcbf6b},
                      {10, 7, 13, 0xf2b48c, 0xcf8a5f}};

void draw(const Road& road, QPainter& painter, int zoom, QPointF origin, double size) {
    const double cell = std::ldexp(1.0, -road.level);
    // Moves each crossing a little away from its place in the grid.
    const auto crossing = [&](qint64 column, qint64 row) {
        return QPointF(double(column) + 0.55 * chance(column, row, 71),
                       double(row) + 0.55 * chance(column, row, 72)) *
               cell;
    };
    const auto isDry = [](QPointF place) { return height(place, 16, 3, 1) > sea; };
    QPainterPath path;
    for (auto row = qint64(origin.y() / cell) - 2; double(row - 1) * cell < origin.y() + size; ++row)
        for (auto column = qint64(origin.x() / cell) - 2; double(column - 1) * cell < origin.x() + size;
             ++column) {
            const auto from = crossing(column, row);
            for (const auto& to : {crossing(column + 1, row), crossing(column, row + 1)})
                if (isDry(from) && isDry(to)) {
                    path.moveTo((from - origin) / size * side);
                    path.lineTo((to - origin) / size * side);
                }
        }
    const double width = std::max(1.2, road.width * std::pow(1.5, zoom - 16));
    painter.strokePath(path, QPen(road.edge, width + 1.6, Qt::SolidLine, Qt::RoundCap));
    painter.strokePath(path, QPen(road.fill, width, Qt::SolidLine, Qt::RoundCap));
}

/// Draws a tile of an invented world map. Tiles are numbered as usual, by column and row at their zoom level,
/// beginning at the upper left.
QImage plainTile(int zoom, int column, int row) {
    const double size = std::ldexp(1.0, -zoom);
    const auto origin = QPointF(column, row) * size;
    QImage picture(side, side, QImage::Format_RGB32);
    drawLand(picture, zoom, origin, size);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    for (const auto& road : roads)
        if (zoom >= road.fromZoom)
            draw(road, painter, zoom, origin, size);
    return picture;
}

/// Returns a tile as PNG, and caches it, because drawing takes a while.
const QByteArray& tileBytes(int zoom, int column, int row) {
    static std::map<std::tuple<int, int, int>, QByteArray> drawn;
    auto& bytes = drawn[{zoom, column, row}];
    if (bytes.isEmpty()) {
        QBuffer buffer(&bytes);
        buffer.open(QBuffer::WriteOnly);
        plainTile(zoom, column, row).save(&buffer, "PNG");
    }
    return bytes;
}

} // namespace

void serveMaps(Service& service) {
    service.server.route("GET", "/maps/{zoom}/{column}/{row}", [](const auto& request, auto reply) {
        const int zoom = request.segment("zoom").toInt();
        const int column = request.segment("column").toInt(), row = request.segment("row").toInt();
        if (zoom < 0 || zoom > 19 || std::min(column, row) < 0 || std::max(column, row) >= 1 << zoom)
            throw Refusal{404, "There is no such part of the world."};
        reply.bytes(tileBytes(zoom, column, row), "image/png");
    });
}

} // namespace service
