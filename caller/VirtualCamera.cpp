#include "VirtualCamera.h"

#include "PictureReader.h"

#include <QPainter>
#include <cmath>

namespace {

constexpr int rate = 15;
constexpr QSize size(640, 360);

/// The head and shoulders of a person, for people without a picture.
QImage silhouette() {
    constexpr int width = 256;
    QImage picture(width, width, QImage::Format_RGB32);
    picture.fill("#5b6b8c");
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor("#c9d2e3"));
    painter.drawEllipse(QPointF(0.5 * width, 0.4 * width), 0.17 * width, 0.2 * width);
    painter.drawEllipse(QPointF(0.5 * width, 1.02 * width), 0.36 * width, 0.36 * width);
    return picture;
}

/// Enlarges the picture by repeating its edges, so that it can sway without showing a border.
QImage widened(const QImage& picture) {
    const int side = 3 * size.height() / 5, margin = size.height() / 10;
    const auto person = picture.scaled(side, side, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    QImage wide(size + 2 * QSize(margin, margin), QImage::Format_RGB32);
    const int left = (wide.width() - side) / 2, top = margin + size.height() / 6;
    for (int y = 0; y < wide.height(); ++y)
        for (int x = 0; x < wide.width(); ++x)
            wide.setPixel(x, y,
                          person.pixel(std::clamp(x - left, 0, side - 1), std::clamp(y - top, 0, side - 1)));
    return wide;
}

} // namespace

VirtualCamera::VirtualCamera(const QString& path, std::function<double()> loudness)
    : loudness(std::move(loudness)) {
    const auto picture = PictureReader(path).read();
    person = widened(picture.isNull() ? silhouette() : picture);
    worker = std::thread([this] { work(); });
}

VirtualCamera::~VirtualCamera() {
    pipe.stopReading();
    worker.join();
}

QByteArray VirtualCamera::source() const {
    const auto number = [](int value) { return QByteArray::number(value); };
    return "fdsrc fd=" + number(pipe.reader()) + " blocksize=" + number(4 * size.width() * size.height()) +
           " ! rawvideoparse format=bgrx width=" + number(size.width()) + " height=" + number(size.height()) +
           " framerate=" + number(rate) + "/1 ! clocksync";
}

/// Runs in a thread. `write` blocks until the call needs the next picture.
void VirtualCamera::work() {
    QImage picture;
    int count = 0;
    double level = 0;
    do {
        level = 0.6 * level + 0.4 * std::min(loudness() * 6, 1.0);
        picture = draw(double(count++) / rate, level);
    } while (pipe.write(
        QByteArray::fromRawData(reinterpret_cast<const char*>(picture.constBits()), picture.sizeInBytes())));
}

QImage VirtualCamera::draw(double seconds, double level) const {
    QImage picture(size, QImage::Format_RGB32);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.translate(size.width() / 2.0 + 9 * std::sin(0.7 * seconds),
                      size.height() / 2.0 + 5 * std::sin(1.1 * seconds) - 8 * level);
    painter.rotate(0.8 * std::sin(0.9 * seconds));
    painter.scale(1 + 0.02 * level, 1 + 0.02 * level);
    painter.drawImage(QPointF(-person.width() / 2.0, -person.height() / 2.0), person);
    return picture;
}
