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

/// Draws the head and shoulders of a person.
QImage draw(const Portrait& portrait);
/// Draws a star on a blurred background: `base` everywhere, `glow` at the upper right, and `shine` below.
QImage drawEmblem(const QColor& base, const QColor& glow, const QColor& shine);
/// Draws hills under a low sun. Each number gives a different landscape.
QImage drawLandscape(int number, const QSize& size = {1200, 900});

QByteArray asPng(const QImage& picture);
QByteArray asJpeg(const QImage& picture);
/// A page with a heading, lines of text and a picture.
QByteArray asPdf(const QString& heading, const QStringList& lines, const QImage& picture);

} // namespace service
