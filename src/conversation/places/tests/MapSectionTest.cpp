#include "MapSection.h"

#include <gtest/gtest.h>

TEST(MapSectionTest, ConvertsPlacesToPointsAndBack) {
    for (const auto& place : {MapPlace{38.7139, -9.1334}, {-33.9, 151.2}, {0, 179.999}, {71.2, 25.8}}) {
        const MapSection section(place, 750, {320, 150}, 2);
        const auto middle = section.pointOf(place);
        EXPECT_NEAR(middle.x(), 160, 0.01);
        EXPECT_NEAR(middle.y(), 75, 0.01);
        const auto corner = section.placeAt({10, 20});
        EXPECT_NEAR(section.pointOf(corner).x(), 10, 0.01) << "also beyond the date line";
        EXPECT_NEAR(section.pixelsPerMetre(), 150 / 750.0, 0.001);
    }
}

TEST(MapSectionTest, IsCoveredByExistingTiles) {
    for (const auto& place : {MapPlace{38.7139, -9.1334}, {84, 179.9}, {-85, -179.9}}) {
        const auto tiles = MapSection(place, 750, {320, 150}, 1).tiles();
        EXPECT_FALSE(tiles.empty());
        EXPECT_LE(tiles.size(), 12u);
        for (const auto& tile : tiles) {
            const int count = 1 << tile.zoom;
            EXPECT_TRUE(tile.column >= 0 && tile.column < count && tile.row >= 0 && tile.row < count);
        }
    }
    EXPECT_EQ(MapSection({0, 0}, 4e7, {256, 256}, 1).tiles().front().zoom, 0);
}

TEST(MapSectionTest, StreetsAreLighterThanTheGroundOnADarkMap) {
    const MapSection section({38.7, -9.1}, 500, {64, 64}, 1);
    const auto shown = [&](QRgb colour) {
        QImage tile(1, 1, QImage::Format_RGB32);
        tile.fill(colour);
        return qGray(section.draw(std::vector(section.tiles().size(), tile), true).pixel(2, 2));
    };
    const int street = shown(0xffffffff), ground = shown(0xfff2efe8), words = shown(0xff444444);
    EXPECT_GT(street, ground + 20);
    EXPECT_GT(words, street + 80);
    EXPECT_LT(ground, 60);
}
