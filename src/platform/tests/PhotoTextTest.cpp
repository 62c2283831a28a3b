#include "PhotoText.h"

#include "Awaiting.h"

#include <QPainter>

namespace {

QImage photoOf(const QString& text) {
    QImage photo(900, 300, QImage::Format_RGB32);
    photo.fill(Qt::white);
    QPainter painter(&photo);
    painter.setFont(QFont("Noto Sans", 40));
    painter.drawText(photo.rect().adjusted(40, 40, 0, 0), text);
    return photo;
}

} // namespace

TEST(PhotoText, IsReadWordForWord) {
    const auto words = await(readPhotoText(photoOf("Meet at noon\nRoom 42")));
    EXPECT_EQ(joined(words), "Meet at noon\nRoom 42");
    ASSERT_EQ(words.size(), 5u);
    EXPECT_TRUE(QRectF(0, 0, 0.3, 0.5).contains(words.front().place));
    EXPECT_GT(words.back().place.top(), words.front().place.bottom());
    EXPECT_TRUE(await(readPhotoText(photoOf(QString()))).empty());
}

TEST(PhotoText, IsReadOnASign) {
    for (const auto* const text : {"Way out", "出口"}) {
        QImage wall(900, 900, QImage::Format_RGB32);
        wall.fill(0x8e6231);
        QPainter painter(&wall);
        const QRect sign(300, 300, 300, 200);
        painter.fillRect(sign, Qt::white);
        QFont font(QStringList{"Noto Sans", "Noto Sans CJK SC"});
        font.setPixelSize(32);
        painter.setFont(font);
        painter.drawText(sign, Qt::AlignCenter, text);
        EXPECT_EQ(joined(await(readPhotoText(wall))), text);
    }
}
