#include "UploadedFile.h"

#include <gtest/gtest.h>

TEST(UploadedFileTest, Parts) {
    const auto kind = [](std::optional<QString> type) {
        return UploadedFile{.mimeType = std::move(type)}.kind();
    };
    EXPECT_EQ(kind("audio/mpeg"), "voice");
    EXPECT_EQ(kind("video/mp4"), "video");
    EXPECT_EQ(kind("Image/png"), "file");
    EXPECT_EQ(kind(std::nullopt), "file");

    const auto seconds = [](std::optional<double> duration, const QString& kind) {
        return UploadedFile{.duration = duration}.part(kind).value("duration");
    };
    EXPECT_EQ(seconds(0.2, "voice"), 1);
    EXPECT_EQ(seconds(2.5, "voice"), 3);
    EXPECT_EQ(seconds(1e300, "voice"), QJsonValue::Undefined);
    EXPECT_EQ(seconds({}, "voice"), QJsonValue::Undefined);
    EXPECT_EQ(seconds(2.5, "video"), 2.5);
    EXPECT_EQ(seconds(2.5, "file"), QJsonValue::Undefined);
}
