#include "DownloadLifetime.h"

#include "Files.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(DownloadLifetimeTest, WorksWithoutExtendedAttributes) {
    const QTemporaryDir folder;
    const auto file = folder.filePath("a.image"), link = folder.filePath("b.image");
    Files::write(file, "photo");
    // Symbolic links don't support attributes.
    ASSERT_TRUE(QFile::link(file, link));
    const auto now = QDateTime::currentDateTime();
    EXPECT_FALSE(DownloadLifetime::removable(link, now));
    DownloadLifetime::record(link, double(now.toSecsSinceEpoch()) + 3600);
    EXPECT_TRUE(DownloadLifetime::removable(link, now));
    DownloadLifetime::record(link, DownloadLifetime::distantPast);
    EXPECT_FALSE(DownloadLifetime::removable(link, now));
}
