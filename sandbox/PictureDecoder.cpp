#include "PictureDecoder.h"

#include "HeifPicture.h"
#include "PictureEnd.h"
#include "PictureMessages.h"
#include "PngFile.h"

#include <QBuffer>
#include <QColorSpace>
#include <QImageReader>
#include <cstdlib>

namespace {

/// In pixels. Qt crashes when it scales down much longer pictures.
constexpr int maxSide = 65'535;
/// JPEG files can contain any number of scans, each with all pixels. Ten are usual.
constexpr qint64 maxPixelsInPasses = 30 * maxPicturePixels;

std::unique_ptr<QIODevice> openContent(const QByteArray& content) {
    auto buffer = std::make_unique<QBuffer>();
    buffer->setData(content);
    buffer->open(QIODevice::ReadOnly);
    return buffer;
}

const char* nameOf(PictureFormat format) {
    switch (format) {
    case PictureFormat::jpeg:
        return "jpeg";
    case PictureFormat::png:
        return "png";
    case PictureFormat::gif:
        return "gif";
    case PictureFormat::webp:
        return "webp";
    case PictureFormat::heif:
        break;
    }
    return "";
}

/// Makes the reader use only the format that it was given, and not guess another one.
void prepare(QImageReader& reader) {
    static const int limit = [] {
        // In megabytes. Qt's default limit would refuse the photos of today's phones.
        QImageReader::setAllocationLimit(int(maxPicturePixels * 4 >> 20) + 1);
        return QImageReader::allocationLimit();
    }();
    Q_UNUSED(limit)
    reader.setAutoDetectImageFormat(false);
    reader.setAutoTransform(true);
}

bool isRotatedSideways(const QImageReader& reader) {
    return reader.transformation() & QImageIOHandler::TransformationRotate90;
}

QSize boundedSize(const QSize& whole, const QSize& room, Qt::AspectRatioMode mode) {
    const auto wanted = room.isEmpty() ? whole : whole.scaled(room, mode);
    return wanted.width() >= whole.width() ? whole : wanted.expandedTo({1, 1});
}

QImage inColorsOfTheScreen(QImage picture) {
    picture.convertTo(picture.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
    if (const auto colors = picture.colorSpace(); colors.isValid() && colors != QColorSpace::SRgb)
        picture.convertToColorSpace(QColorSpace::SRgb);
    return picture;
}

/// Whether the last part of a JPEG picture is missing. Qt fills it with grey. The picture may be rotated, so
/// this checks a line near each edge, and accepts a missing part that is hardly visible.
bool isCutOff(const QImage& picture) {
    const auto isGrey = [&](const QRect& line) {
        for (int y = line.top(); y <= line.bottom(); ++y)
            for (int x = line.left(); x <= line.right(); ++x) {
                const auto color = picture.pixel(x, y);
                // Converting the colours may have changed them a little.
                for (const int value : {qRed(color), qGreen(color), qBlue(color)})
                    if (std::abs(value - 128) > 2)
                        return false;
            }
        return true;
    };
    const int width = picture.width();
    const int height = picture.height();
    const int x = width / 32;
    const int y = height / 32;
    return isGrey({0, y, width, 1}) || isGrey({0, height - 1 - y, width, 1}) || isGrey({x, 0, 1, height}) ||
           isGrey({width - 1 - x, 0, 1, height});
}

} // namespace

PictureDecoder::PictureDecoder(const QByteArray& content)
    : PictureDecoder(openContent(content)) {}

PictureDecoder::PictureDecoder(std::unique_ptr<QIODevice> opened)
    : device(std::move(opened)) {
    device->seek(0);
    kind = pictureFormat(device->peek(16));
}

PictureDecoder::~PictureDecoder() = default;

QByteArray PictureDecoder::content() const {
    device->seek(0);
    return device->readAll();
}

QSize PictureDecoder::size() const {
    if (!kind)
        return {};
    if (kind == PictureFormat::heif)
        return HeifPicture::size(content());
    device->seek(0);
    if (kind == PictureFormat::png)
        return PngFile(device->read(PngFile::head)).size;
    QImageReader reader(device.get(), nameOf(*kind));
    prepare(reader);
    return isRotatedSideways(reader) ? reader.size().transposed() : reader.size();
}

int PictureDecoder::count() const {
    if (!kind)
        return 0;
    if (kind == PictureFormat::heif)
        return HeifPicture::count(content());
    if (kind == PictureFormat::png)
        return std::max(1, int(PngFile(content()).frames.size()));
    if (kind == PictureFormat::jpeg)
        return 1;
    device->seek(0);
    QImageReader reader(device.get(), nameOf(*kind));
    prepare(reader);
    return reader.imageCount();
}

QImage PictureDecoder::read(const QSize& room, Qt::AspectRatioMode mode) const {
    const auto whole = size();
    const auto pixels = qint64(whole.width()) * whole.height();
    if (whole.isEmpty() || pixels > maxPicturePixels || std::max(whole.width(), whole.height()) > maxSide)
        return {};
    auto content = this->content();
    const auto size = boundedSize(whole, room, mode);
    if (kind == PictureFormat::heif) {
        const auto picture = HeifPicture::read(content);
        return inColorsOfTheScreen(
            picture.size() == size || picture.isNull()
                ? picture
                : picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    }
    if (kind == PictureFormat::jpeg && content.count("\xFF\xDA") * pixels > maxPixelsInPasses)
        return {};
    if (kind == PictureFormat::png)
        content = PngFile(content).still();
    QBuffer buffer(&content);
    buffer.open(QIODevice::ReadOnly);
    QImageReader reader(&buffer, nameOf(*kind));
    prepare(reader);
    // If Qt scales a picture with two colours while reading it, the result is black and white dots.
    const bool isOfTwoColors = reader.imageFormat() == QImage::Format_Mono;
    if (size != whole && !isOfTwoColors)
        reader.setScaledSize(isRotatedSideways(reader) ? size.transposed() : size);
    auto picture = inColorsOfTheScreen(reader.read());
    if (isOfTwoColors && !picture.isNull() && size != whole)
        picture = picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    if (kind == PictureFormat::jpeg && !hasPictureEnd(content) && !picture.isNull() && isCutOff(picture))
        return {};
    return picture;
}
