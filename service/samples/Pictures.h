#pragma once

#include <QColor>
#include <QImage>

namespace service {

enum class Hair { longParted, bun, cropped, tousled };

struct Portrait {
    QColor background;
    QColor skin;
    QColor hair;
    QColor clothes;
    Hair style;
};

/// A person, head and shoulders.
QImage draw(const Portrait& portrait);
/// A star on clouds of colour: `base` all over, `glow` at the upper right, `shine` below.
QImage drawEmblem(const QColor& base, const QColor& glow, const QColor& shine);
/// Hills under a low sun, other ones for each number.
QImage drawLandscape(int number, const QSize& size = {1200, 900});

QByteArray asPng(const QImage& picture);
QByteArray asJpeg(const QImage& picture);
/// A page with a heading, lines of text and a picture.
QByteArray asPdf(const QString& heading, const QStringList& lines, const QImage& picture);

} // namespace service
