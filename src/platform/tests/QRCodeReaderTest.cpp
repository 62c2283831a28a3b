#include "QRCodeReader.h"

#include "Awaiting.h"
#include "QRCode.h"

#include <QPainter>

namespace {

/// Returns a transparent picture of several codes, each rotated by this angle.
QImage pictureOf(const QStringList& texts, qreal angle) {
    QImage picture(400 * int(texts.size()), 400, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    for (const auto& text : texts) {
        painter.save();
        painter.translate(200, 200);
        painter.rotate(angle);
        painter.drawImage(QRect(-100, -100, 200, 200), qrCode(text));
        painter.restore();
        painter.translate(400, 0);
    }
    return picture;
}

} // namespace

TEST(QRCodeReader, FindsAllCodes) {
    const auto invitation = u"vynos://join/Zoë"_qs;
    for (const auto angle : {0, 30, 180})
        EXPECT_EQ(await(readQRCodes(pictureOf({invitation}, angle))), QStringList(invitation)) << angle;
    auto both = await(readQRCodes(pictureOf({"a", "b"}, 0)));
    both.sort();
    EXPECT_EQ(both, QStringList({"a", "b"}));
    EXPECT_EQ(await(readQRCodes(pictureOf({QString()}, 0).copy(0, 0, 50, 50))), QStringList());
    EXPECT_EQ(await(readQRCodes(QImage())), QStringList());
}
