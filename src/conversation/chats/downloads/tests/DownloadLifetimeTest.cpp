#include "DownloadLifetime.h"

#include "Files.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(DownloadLifetimeTest, HoldsOnDisksWithoutAttributesToo) {
    const QTemporaryDir folder;
    const auto file = folder.filePath("a.image"), link = folder.filePath("b.image");
    Files::write(file, "photo");
    // Links take no attributes either.
    ASSERT_TRUE(QFile::link(file, link));
    const auto now = QDateTime::currentDateTime();
    EXPECT_FALSE(DownloadLifetime::removable(link, now));
    DownloadLifetime::record(link, double(now.toSecsSinceEpoch()) + 3600);
    EXPECT_TRUE(DownloadLifetime::removable(link, now));
    DownloadLifetime::record(link, DownloadLifetime::distantPast);
    EXPECT_FALSE(DownloadLifetime::removable(link, now));
}
