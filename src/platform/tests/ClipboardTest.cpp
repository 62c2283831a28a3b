#include "Clipboard.h"

#include "Awaiting.h"

#include <QBuffer>
#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>

TEST(Clipboard, CopiesFilesAsFileManagersDo) {
    const QList files{QUrl::fromLocalFile("/home/kim/a b.txt"), QUrl::fromLocalFile("/home/kim/c.txt")};
    Clipboard::copyFiles(files);
    EXPECT_EQ(Clipboard::files(), files);
    EXPECT_EQ(QGuiApplication::clipboard()->mimeData()->data("x-special/gnome-copied-files"),
              "copy\nfile:///home/kim/a%20b.txt\nfile:///home/kim/c.txt");

    Clipboard::copyFiles({QUrl("https://example.com/a.txt")});
    EXPECT_EQ(Clipboard::files(), QList<QUrl>());
}

TEST(Clipboard, ReadsPictures) {
    QImage picture(3, 2, QImage::Format_ARGB32);
    picture.fill(QColor(1, 2, 3, 4));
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
