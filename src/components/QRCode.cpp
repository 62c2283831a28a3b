#include "QRCode.h"

#include "Failure.h"

#include <QCoreApplication>
#include <memory>
#include <qrencode.h>

namespace {

class TooLong final : public Failure {
    QString description() const override {
        return QCoreApplication::translate("QRCode", "Couldn’t make a QR code. The text is too long.");
    }
};

} // namespace

QImage qrCode(const QString& text) {
    const auto bytes = text.toUtf8();
    const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
        QRcode_encodeData(int(bytes.size()), reinterpret_cast<const uchar*>(bytes.data()), 0, QR_ECLEVEL_M),
        QRcode_free);
    if (!code)
        throw TooLong();

    QImage image(code->width, code->width, QImage::Format_Mono);
    image.setColorTable({qRgb(255, 255, 255), qRgb(0, 0, 0)});
    for (int y = 0; y < code->width; ++y)
        for (int x = 0; x < code->width; ++x)
            image.setPixel(x, y, code->data[y * code->width + x] & 1);
    return image;
}
