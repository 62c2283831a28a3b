#include "QRCodeReader.h"

#include "GreyPicture.h"
#include "Worker.h"

#define ZX_USE_UTF8
#include <ZXing/ReadBarcode.h>

namespace {

QStringList read(const QImage& picture) {
    // Codes in larger photos can still be found at this size, but rotated ones can't at a smaller size.
    constexpr int maxPixels = 3072;
    const auto grey = greyPicture(picture, maxPixels);
    if (grey.isNull())
        return {};
    const ZXing::ImageView view(grey.constBits(), grey.width(), grey.height(), ZXing::ImageFormat::Lum,
                                int(grey.bytesPerLine()));
    const auto hints =
        ZXing::DecodeHints().setFormats(ZXing::BarcodeFormat::QRCode).setTryHarder(true).setTryRotate(true);
    QStringList texts;
    for (const auto& code : ZXing::ReadBarcodes(view, hints))
        texts << QString::fromStdString(code.text());
    return texts;
}

} // namespace

Task<QStringList> readQRCodes(QImage picture) {
    co_return co_await inBackground([picture] { return read(picture); });
}
