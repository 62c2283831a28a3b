#include "MovingPicture.h"

#include "PictureDecoder.h"
#include "PngFile.h"

#include <QBuffer>
#include <QImageReader>
#include <QPainter>

namespace {

class MovingImage final : public MovingPicture {
public:
    MovingImage(const QByteArray& content, const char* format)
        : content(content)
        , format(format) {
        restart();
        if (const int repeats = reader->loopCount(); repeats >= 0)
            remainingLoops = repeats + 1;
    }

private:
    Frame read() override {
        Frame frame{.picture = reader->read()};
        frame.milliseconds = reader->nextImageDelay();
        return frame;
    }
    void restart() override {
        reader.reset();
        buffer.close();
        buffer.setData(content);
        buffer.open(QIODevice::ReadOnly);
        reader = std::make_unique<QImageReader>(&buffer, format);
        reader->setAutoDetectImageFormat(false);
    }

    const QByteArray content;
    const char* const format;
    QBuffer buffer;
    std::unique_ptr<QImageReader> reader;
};

/// An animated PNG file. Qt only reads the first picture of such files.
class MovingPng final : public MovingPicture {
public:
    explicit MovingPng(const QByteArray& content)
        : file(content) {
        if (file.loopCount > 0)
            remainingLoops = int(file.loopCount);
        restart();
    }

private:
    Frame read() override {
        if (index == file.frames.size())
            return {};
        const auto& frame = file.frames[index++];
        const auto picture = PictureDecoder(file.picture(frame)).read();
        if (picture.isNull())
            return {};
        const auto before = canvas;
        paint(frame.place, picture, frame.isBlended);
        Frame shown{canvas, int(frame.duration.count())};
        using End = PngFile::Frame::End;
        if (frame.end == End::isTakenBack)
            canvas = before;
        else if (frame.end == End::isCleared)
            paint(frame.place, {}, false);
        return shown;
    }
    void restart() override {
        index = 0;
        canvas = QImage(file.size, QImage::Format_ARGB32_Premultiplied);
        canvas.fill(Qt::transparent);
    }
    void paint(const QRect& place, const QImage& picture, bool blended) {
        QPainter painter(&canvas);
        if (!blended) {
            painter.setCompositionMode(QPainter::CompositionMode_Source);
            painter.fillRect(place, Qt::transparent);
        }
        painter.drawImage(place.topLeft(), picture);
    }

    const PngFile file;
    size_t index = 0;
    QImage canvas;
};

} // namespace

std::unique_ptr<MovingPicture> MovingPicture::open(const PictureDecoder& picture) {
    if (picture.format() == PictureFormat::png)
        return std::make_unique<MovingPng>(picture.content());
    if (picture.format() == PictureFormat::gif)
        return std::make_unique<MovingImage>(picture.content(), "gif");
    if (picture.format() == PictureFormat::webp)
        return std::make_unique<MovingImage>(picture.content(), "webp");
    return nullptr;
}

MovingPicture::Frame MovingPicture::next(const QSize& room) {
    auto frame = read();
    if (frame.picture.isNull() && !(remainingLoops && --*remainingLoops <= 0)) {
        restart();
        frame = read();
    }
    const auto size = frame.picture.size().scaled(room, Qt::KeepAspectRatioByExpanding);
    if (size.width() < frame.picture.width())
        frame.picture = frame.picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    return frame;
}
