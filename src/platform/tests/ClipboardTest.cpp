#include "Clipboard.h"

#include "Awaiting.h"
#include "Files.h"

#include <QBuffer>
#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <QTemporaryDir>

TEST(Clipboard, CopiesFilesInTheFormatOfFileManagers) {
    const QList files{QUrl::fromLocalFile("/home/kim/a b.txt"), QUrl::fromLocalFile("/home/kim/c.txt")};
    Clipboard::copyFiles(files);
    EXPECT_EQ(Clipboard::files(), files);
    EXPECT_EQ(QGuiApplication::clipboard()->mimeData()->data("x-special/gnome-copied-files"),
              "copy\nfile:///home/kim/a%20b.txt\nfile:///home/kim/c.txt");

    Clipboard::copyFiles({QUrl("https://example.com/a.txt")});
    EXPECT_EQ(Clipboard::files(), QList<QUrl>());
}

TEST(Clipboard, AddsAPictureToACopiedPhoto) {
    const QTemporaryDir folder;
    const auto photo = folder.filePath("photo.png"), text = folder.filePath("notes.txt");
    QImage picture(3, 2, QImage::Format_RGB32);
    picture.fill(Qt::red);
    ASSERT_TRUE(picture.save(photo));
    Files::write(text, "notes");
    const auto copied = [] {
        return QImage::fromData(QGuiApplication::clipboard()->mimeData()->data("image/png"));
    };
    await(Clipboard::copyFile(photo));
    EXPECT_EQ(copied().size(), picture.size());
    EXPECT_EQ(Clipboard::files(), QList{QUrl::fromLocalFile(photo)});
    // The message field still pastes the file, and not the picture.
    EXPECT_FALSE(Clipboard::holdsPicture());

    await(Clipboard::copyFile(text));
    EXPECT_TRUE(copied().isNull());
    TaskScope scope;
    const auto copying = scope.start(Clipboard::copyFile(photo));
    runReadyTasks();
    Clipboard().copy("newer");
    EVENTUALLY(!copying);
    EXPECT_EQ(Clipboard::text(), "newer");
}

TEST(Clipboard, ReadsPictures) {
    QImage picture(3, 2, QImage::Format_ARGB32_Premultiplied);
    picture.fill(QColor(255, 0, 0, 51));
    QByteArray png;
    QBuffer buffer(&png);
    picture.save(&buffer, "PNG");
    auto* const data = new QMimeData;
    data->setData("image/png", png);
    QGuiApplication::clipboard()->setMimeData(data);
    EXPECT_TRUE(Clipboard::holdsPicture());
    EXPECT_EQ(await(Clipboard::picture()), picture);

    Clipboard().copy("text");
    EXPECT_FALSE(Clipboard::holdsPicture());
    EXPECT_TRUE(await(Clipboard::picture()).isNull());
}
