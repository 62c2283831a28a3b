#include "ProfilePhotoModel.h"

#include <gtest/gtest.h>

TEST(ProfilePhotoTest, TheCircleStaysOnThePicture) {
    const std::tuple<QSize, double, QPointF, QRect> cases[] = {
        {{2048, 1365}, 1, {}, {342, 0, 1365, 1365}},  {{2048, 1365}, 2, {}, {683, 341, 683, 683}},
        {{2048, 1365}, 4, {}, {854, 512, 341, 341}},  {{2048, 1365}, 1, {1000, 0}, {0, 0, 1365, 1365}},
        {{100, 400}, 1, {0, 50}, {0, 127, 100, 100}}, {{1, 1}, 4, {}, {0, 0, 1, 1}}};
    for (const auto& [picture, zoom, offset, part] : cases)
        EXPECT_EQ(ProfilePhotoModel::crop(picture, zoom, offset), part) << picture.width() << ' ' << zoom;
}
