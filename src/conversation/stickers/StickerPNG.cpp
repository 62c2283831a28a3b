#include "StickerPNG.h"

#include "PictureReader.h"

#include <QBuffer>
#include <QCoreApplication>

QString StickerFailure::description() const {
    return reason == Reason::animated
               ? QCoreApplication::translate("StickerFailure", "Choose a still image.")
               : QCoreApplication::translate("StickerFailure", "Couldn’t read this image.");
}

QByteArray stickerPNG(const QString& file) {
    constexpr QSize maxSize(512, 512);
    constexpr qsizetype maxBytes = 2 << 20;

    const PictureReader reader(file);
    if (!reader.format())
        throw StickerFailure(StickerFailure::Reason::invalid);
    if (reader.count() > 1)
        throw StickerFailure(StickerFailure::Reason::animated);
    const auto whole = reader.size();
    const bool fits = whole.width() <= maxSize.width() && whole.height() <= maxSize.height();
    const auto picture = fits ? reader.read() : reader.read(maxSize);
    QByteArray png;
    QBuffer buffer(&png);
    buffer.open(QIODevice::WriteOnly);
    if (picture.isNull() || !picture.convertToFormat(QImage::Format_ARGB32).save(&buffer, "PNG") ||
        png.size() > maxBytes)
        throw StickerFailure(StickerFailure::Reason::invalid);
    return png;
}
