#include "QRCode.h"

#include "DesktopFailure.h"
#include "FileChooser.h"
#include "Files.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QPainter>
#include <memory>
#include <qrencode.h>

QImage qrCode(const QString& text) {
    const auto bytes = text.toUtf8();
    const std::unique_ptr<QRinput, decltype(&QRinput_free)> input(QRinput_new2(0, QR_ECLEVEL_M),
                                                                  QRinput_free);
    if (!bytes.isEmpty() && QRinput_append(input.get(), QR_MODE_8, int(bytes.size()),
                                           reinterpret_cast<const uchar*>(bytes.data())))
        return {};
    const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(QRcode_encodeInput(input.get()), QRcode_free);
    if (!code)
        return {};

    QImage image(code->width, code->width, QImage::Format_Mono);
    image.setColorTable({qRgb(255, 255, 255), qRgb(0, 0, 0)});
    for (int y = 0; y < code->width; ++y)
        for (int x = 0; x < code->width; ++x)
            image.setPixel(x, y, code->data[y * code->width + x] & 1);
    return image;
}

namespace {

constexpr int savedModuleSize = 12;

QByteArray pictureOf(const QImage& code) {
    const int side = code.width() + 2 * qrCodeMargin;
    QImage framed(side, side, QImage::Format_Grayscale8);
    framed.fill(Qt::white);
    QPainter(&framed).drawImage(qrCodeMargin, qrCodeMargin, code);

    QByteArray png;
    QBuffer buffer(&png);
    buffer.open(QIODevice::WriteOnly);
    framed.scaled(side * savedModuleSize, side * savedModuleSize).save(&buffer, "PNG");
    return png;
}

} // namespace

Task<> saveQRCode(QString text, QString proposedName) {
    const auto code = qrCode(text);
    const auto picture = code.isNull() ? QByteArray() : pictureOf(code);
    if (picture.isEmpty())
        throw DesktopFailure(QCoreApplication::translate("QRCode", "Couldn’t make the QR code."));
    const auto files =
        co_await chooseFiles({.kind = FileChoice::Kind::save,
                              .title = QCoreApplication::translate("QRCode", "Save QR Code"),
                              .proposedName = proposedName,
                              .filters = {{.name = QCoreApplication::translate("QRCode", "PNG pictures"),
                                           .types = {"image/png"}}}});
    if (!files.isEmpty())
        Files::write(files.first().toLocalFile(), picture);
}
