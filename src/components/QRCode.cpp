#include "QRCode.h"

#include <memory>
#include <qrencode.h>

QImage qrCode(const QString& text) {
    const auto bytes = text.toUtf8();
    const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
        QRcode_encodeData(int(bytes.size()), reinterpret_cast<const uchar*>(bytes.data()), 0, QR_ECLEVEL_M),
        QRcode_free);
    if (!code)
        return {};

    QImage image(code->width, code->width, QImage::Format_Mono);
    image.setColorTable({qRgb(255, 255, 255), qRgb(0, 0, 0)});
    for (int y = 0; y < code->width; ++y)
        for (int x = 0; x < code->width; ++x)
            image.setPixel(x, y, code->data[y * code->width + x] & 1);
    return image;
}
