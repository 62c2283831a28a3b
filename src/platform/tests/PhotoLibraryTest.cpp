#include "PhotoLibrary.h"

#include "Awaiting.h"
#include "Files.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QFile>
#include <QImage>
#include <QStandardPaths>
#include <QTemporaryDir>

namespace {

class PhotoLibraryTest : public testing::Test {
protected:
    QString add(const QString& name, int age) {
        const auto path = folder.filePath(name);
        Files::makeFolder(QFileInfo(path).path());
        Files::write(path, "x");
        QFile file(path);
        file.open(QIODevice::ReadWrite);
        file.setFileTime(QDateTime::currentDateTime().addSecs(-age), QFileDevice::FileModificationTime);
        return path;
    }
    static QStringList paths(const PhotoLibrary& library) {
        QStringList paths;
        for (const auto& photo : library.newest.value())
            paths << photo.path;
        return paths;
    }

    QTemporaryDir folder;
};

} // namespace

TEST_F(PhotoLibraryTest, ListsTheNewestPhotosAndFollowsChanges) {
    add("pictures/old.jpg", 100);
    const auto holiday = add("pictures/2024/Holiday.HEIC", 50);
    const auto clip = add("videos/clip.mp4", 20);
    for (const auto* other : {"pictures/notes.txt", "pictures/drawing.svg", "pictures/.hidden/a.jpg"})
        add(other, 1);

    const PhotoLibrary library(
        2, {folder.filePath("pictures"), folder.filePath("videos"), folder.filePath("none")});
    EXPECT_TRUE(library.loading);
    EVENTUALLY(!library.loading);
    EXPECT_EQ(paths(library), QStringList({clip, holiday}));
    EXPECT_TRUE(library.newest.value().front().isVideo);
    EXPECT_FALSE(library.newest.value().back().isVideo);

    const auto later = add("pictures/2024/later.png", 0);
    EVENTUALLY(paths(library) == QStringList({later, clip}));
}

TEST_F(PhotoLibraryTest, UsesTheThumbnailsOfTheDesktop) {
    const auto path = add("a photo.jpg", 0);
    const LibraryPhoto photo{.path = path, .milliseconds = 1'700'000'000'123};
    const LibraryPhoto video{.path = path, .milliseconds = 1'700'000'000'123, .isVideo = true};
    EXPECT_EQ(await(PhotoLibrary::thumbnail(photo)), QUrl::fromLocalFile(path));
    EXPECT_EQ(await(PhotoLibrary::thumbnail(video)), QUrl());

    const auto thumbnails =
        QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation) + "/thumbnails/large";
    Files::makeFolder(thumbnails);
    const auto made =
        thumbnails + '/' +
        QCryptographicHash::hash(QUrl::fromLocalFile(path).toEncoded(), QCryptographicHash::Md5).toHex() +
        ".png";
    QImage picture(1, 1, QImage::Format_RGB32);
    picture.setText("Thumb::MTime", "1700000000");
    picture.save(made);
    EXPECT_EQ(await(PhotoLibrary::thumbnail(video)), QUrl::fromLocalFile(made));
    // This thumbnail is out of date.
    picture.setText("Thumb::MTime", "1600000000");
    picture.save(made);
    EXPECT_EQ(await(PhotoLibrary::thumbnail(video)), QUrl());
    Files::remove(made);
}
