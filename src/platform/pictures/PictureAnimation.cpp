#include "PictureAnimation.h"

#include "PictureReader.h"
#include "PngFile.h"

#include <QBuffer>
#include <QImageReader>
#include <QPainter>

namespace {

/// Each frame is painted whole, many times a second.
constexpr qint64 mostMovingPixels = 4'000'000;

class MovingImage final : public PictureAnimation {
public:
    MovingImage(const QByteArray& content, const char* format)
        : content(content)
        , format(format) {
        restart();
        if (const int repeats = reader->loopCount(); repeats >= 0)
            rounds = repeats + 1;
    }

private:
    Frame read() override {
        Frame frame{.picture = reader->read()};
        frame.duration = std::chrono::milliseconds(reader->nextImageDelay());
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

/// Qt shows only the first picture of a PNG file.
class MovingPng final : public PictureAnimation {
public:
    explicit MovingPng(const QByteArray& content)
        : file(content) {
        if (file.rounds > 0)
            rounds = int(file.rounds);
        restart();
    }

private:
    Frame read() override {
        if (index == file.frames.size())
            return {};
        const auto& frame = file.frames[index++];
        const auto picture = PictureReader(file.picture(frame)).read();
        if (picture.isNull())
            return {};
        const auto before = canvas;
        paint(frame.place, picture, frame.isBlended);
        Frame shown{canvas, frame.duration};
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

std::shared_ptr<PictureAnimation> PictureAnimation::open(const QString& path, const PictureForm& form) {
    const PictureReader reader(path);
    const auto size = reader.size();
    if (size.isEmpty() || qint64(size.width()) * size.height() > mostMovingPixels || reader.count() < 2)
        return nullptr;
    std::shared_ptr<PictureAnimation> animation;
    if (reader.format() == PictureFormat::png)
        animation = std::make_shared<MovingPng>(reader.content());
    else if (reader.format() == PictureFormat::gif)
        animation = std::make_shared<MovingImage>(reader.content(), "gif");
    else if (reader.format() == PictureFormat::webp)
        animation = std::make_shared<MovingImage>(reader.content(), "webp");
    else
        return nullptr;
    animation->form = form;
    return animation;
}

PictureAnimation::Frame PictureAnimation::next() {
    auto frame = read();
    if (frame.picture.isNull() && !(rounds && --*rounds <= 0)) {
        restart();
        frame = read();
    }
    // Browsers take next to no time for none at all.
    if (frame.duration < std::chrono::milliseconds(20))
        frame.duration = std::chrono::milliseconds(100);
    const auto size = frame.picture.size().scaled(form.size, Qt::KeepAspectRatioByExpanding);
    if (size.width() < frame.picture.width())
        frame.picture = frame.picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    frame.picture = shaped(frame.picture, form);
    return frame;
}
