#include "MapSection.h"

#include "Hosts.h"

#include <QPainter>
#include <QUrl>
#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr double tileSide = 256;
constexpr int maxZoom = 19;
constexpr double equator = 40'075'016.686;
/// The latitude at which the usual maps end, because they are square.
constexpr double northEnd = 85.0511;
constexpr QRgb plainGround = 0xfff2efe8;

double radians(double degrees) {
    return degrees * std::numbers::pi / 180;
}

/// The length of the circle of latitude, in metres.
double lengthAt(double latitude) {
    return equator * std::cos(radians(std::clamp(latitude, -northEnd, northEnd)));
}

/// The position on the map of the world, from (0, 0) in the upper left corner to (1, 1).
QPointF onMap(const MapPlace& place) {
    const double sine = std::sin(radians(std::clamp(place.latitude, -northEnd, northEnd)));
    return {place.longitude / 360 + 0.5, 0.5 - std::log((1 + sine) / (1 - sine)) / (4 * std::numbers::pi)};
}

/// Maps the grey values of a light map to those of a dark one. Streets are still lighter than the ground, and
/// texts are lighter than both.
std::array<int, 256> darkGreys() {
    constexpr std::pair<int, int> known[] = {{0, 232},  {68, 190}, {150, 96}, {200, 56},
                                             {228, 53}, {239, 45}, {255, 74}};
    std::array<int, 256> greys{};
    for (size_t next = 1; next < std::size(known); ++next) {
        const auto [from, start] = known[next - 1];
        const auto [to, end] = known[next];
        for (int grey = from; grey <= to; ++grey)
            greys[size_t(grey)] = start + (end - start) * (grey - from) / (to - from);
    }
    return greys;
}

/// Halves the saturation of the colours and makes them a bit colder. The yellow of main roads remains the
/// most visible colour.
void darken(QImage& picture) {
    static const auto greys = darkGreys();
    for (int y = 0; y < picture.height(); ++y) {
        auto* const line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < picture.width(); ++x) {
            const int red = qRed(line[x]), green = qGreen(line[x]), blue = qBlue(line[x]);
            const int grey = qGray(line[x]);
            const int light = greys[size_t(grey)] + std::max(0, red - blue - 30) * 3 / 5;
            const auto shade = [&](int colour, int cold) {
                return std::clamp(light + (colour - grey) / 2 + cold, 0, 255);
            };
            line[x] = qRgb(shade(red, -5), shade(green, 0), shade(blue, 9));
        }
    }
}

/// Writes the attribution that the provider of the tiles requires.
void writeCredit(QPainter& painter, const QSizeF& size, bool dark) {
    const auto& credit = Hosts::current().mapCredit;
    if (credit.isEmpty())
        return;
    QFont font("Inter");
    font.setPixelSize(9);
    painter.setFont(font);
    const QRectF room(0, 0, size.width() - 4, size.height() - 2);
    const auto box = painter.boundingRect(room, Qt::AlignRight | Qt::AlignBottom, credit);
    painter.fillRect(box.adjusted(-4, -1, 4, 2), dark ? QColor(0, 0, 0, 110) : QColor(255, 255, 255, 170));
    painter.setPen(dark ? QColor(0xc8c8c8) : QColor(0x444444));
    painter.drawText(box, credit);
}

} // namespace

bool MapPlace::isValid() const {
    return std::abs(latitude) <= 90 && std::abs(longitude) <= 180;
}

MapSection::MapSection(const MapPlace& centre, double metres, QSizeF size, double ratio)
    : size(size)
    , ratio(ratio)
    , world(lengthAt(centre.latitude) / metres * std::min(size.width(), size.height()) * ratio)
    , latitude(centre.latitude)
    , centre(onMap(centre)) {}

QUrl MapSection::Tile::url() const {
    auto address = Hosts::current().mapTiles;
    if (address.isEmpty())
        address = "https://" + Hosts::current().content + "/maps/{z}/{x}/{y}";
    return QUrl(address.replace("{z}", QString::number(zoom))
                    .replace("{x}", QString::number(column))
                    .replace("{y}", QString::number(row)));
}

std::vector<MapSection::Tile> MapSection::tiles() const {
    // Use the next sharper tiles, unless the others are nearly as sharp, because their names are larger.
    const int zoom = std::clamp(int(std::ceil(std::log2(world / tileSide) - 0.4)), 0, maxZoom);
    const int count = 1 << zoom;
    const double side = world / count;
    const auto corner = centre * world - QPointF(size.width(), size.height()) * ratio / 2;
    std::vector<Tile> result;
    for (int row = std::max(0, int(std::floor(corner.y() / side))); row < count; ++row) {
        if (row * side >= corner.y() + size.height() * ratio)
            break;
        for (int column = int(std::floor(corner.x() / side));
             column * side < corner.x() + size.width() * ratio; ++column)
            // The map continues on the other side of the date line.
            result.push_back({zoom, ((column % count) + count) % count, row,
                              QRectF(column * side - corner.x(), row * side - corner.y(), side, side)});
    }
    return result;
}

QPointF MapSection::pointOf(const MapPlace& place) const {
    auto way = onMap(place) - centre;
    way.rx() -= std::round(way.x());
    return way * world / ratio + QPointF(size.width(), size.height()) / 2;
}

MapPlace MapSection::placeAt(const QPointF& point) const {
    const auto there = centre + (point - QPointF(size.width(), size.height()) / 2) * ratio / world;
    const double north = std::atan(std::sinh(std::numbers::pi * (1 - 2 * there.y())));
    return {std::clamp(north * 180 / std::numbers::pi, -northEnd, northEnd),
            (there.x() - std::floor(there.x())) * 360 - 180};
}

double MapSection::pixelsPerMetre() const {
    return world / ratio / lengthAt(latitude);
}

QImage MapSection::draw(const std::vector<QImage>& pictures, bool dark) const {
    QImage picture((size * ratio).toSize(), QImage::Format_RGB32);
    picture.fill(plainGround);
    {
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        const auto places = tiles();
        for (size_t index = 0; index < places.size(); ++index)
            // Align the tiles with whole pixels; otherwise, there are thin lines between them.
            if (!pictures[index].isNull())
                painter.drawImage(places[index].place.toRect(), pictures[index]);
    }
    if (dark)
        darken(picture);
    picture.setDevicePixelRatio(ratio);
    QPainter painter(&picture);
    writeCredit(painter, size, dark);
    painter.end();
    picture.setDevicePixelRatio(1);
    return picture;
}
