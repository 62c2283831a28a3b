#include "Pictures.h"

#include <QBuffer>
#include <QPainter>
#include <QPainterPath>
#include <cmath>
#include <numbers>
#include <random>

namespace service {

namespace {

constexpr int side = 256;

/// A square picture that is drawn on a canvas of 100 by 100.
QImage drawSquare(const std::function<void(QPainter&)>& paint) {
    QImage picture(side, side, QImage::Format_RGB32);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.scale(side / 100.0, side / 100.0);
    paint(painter);
    return picture;
}

/// The outline of the hair above the forehead and beside the face.
QPainterPath hairOf(Hair style) {
    QPainterPath hair;
    switch (style) {
    case Hair::longParted:
        hair.addRoundedRect(26, 16, 48, 59, 22, 22);
        break;
    case Hair::bun:
        hair.addEllipse(QPointF(50, 16), 11, 10);
        [[fallthrough]];
    case Hair::cropped:
        hair.moveTo(31, 44);
        hair.cubicTo(30, 26, 37, 17, 50, 17);
        hair.cubicTo(63, 17, 70, 26, 69, 44);
        hair.lineTo(65, 34);
        hair.lineTo(35, 34);
        break;
    case Hair::tousled:
        hair.addEllipse(QPointF(50, 27), 21, 13);
        break;
    }
    hair.setFillRule(Qt::WindingFill);
    return hair;
}

void cover(QPainter& painter, const QPointF& center, double radius, const QColor& color) {
    QRadialGradient cloud(center, radius);
    cloud.setColorAt(0, color);
    auto edge = color;
    edge.setAlpha(0);
    cloud.setColorAt(1, edge);
    painter.fillRect(QRectF(0, 0, 100, 100), cloud);
}

} // namespace

QImage draw(const Portrait& portrait) {
    return drawSquare([&](QPainter& painter) {
        QLinearGradient background(20, 0, 80, 100);
        background.setColorAt(0, portrait.background.lighter(112));
        background.setColorAt(1, portrait.background.darker(108));
        painter.fillRect(QRectF(0, 0, 100, 100), background);

        const auto hair = hairOf(portrait.style);
        if (portrait.style == Hair::longParted)
            painter.fillPath(hair, portrait.hair);
        painter.setBrush(portrait.clothes);
        painter.drawEllipse(QPointF(50, 104), 37, 32);
        painter.setBrush(portrait.skin.darker(114));
        painter.drawRoundedRect(QRectF(42, 55, 16, 25), 8, 8);
        painter.setBrush(portrait.skin);
        painter.drawRoundedRect(QRectF(33, 28, 34, 38), 17, 18);
        if (portrait.style != Hair::longParted)
            return painter.fillPath(hair, portrait.hair);
        QPainterPath parting(QPointF(53, 28));
        parting.lineTo(68, 42);
        parting.lineTo(68, 26);
        parting.lineTo(32, 26);
        parting.lineTo(32, 46);
        parting.closeSubpath();
        painter.fillPath(parting, portrait.hair);
    });
}

QImage drawEmblem(const QColor& base, const QColor& glow, const QColor& shine) {
    return drawSquare([&](QPainter& painter) {
        painter.fillRect(QRectF(0, 0, 100, 100), base);
        cover(painter, {5, 85}, 55, base.darker(135));
        cover(painter, {100, 55}, 75, shine.darker(108));
        cover(painter, {62, 82}, 48, shine);
        cover(painter, {76, 25}, 52, glow);
        QPainterPath star(QPointF(50, 26));
        for (const auto& [bend, tip] : {std::pair(QPointF(55, 45), QPointF(74, 50)),
                                        {QPointF(55, 55), QPointF(50, 74)},
                                        {QPointF(45, 55), QPointF(26, 50)},
                                        {QPointF(45, 45), QPointF(50, 26)}})
            star.quadTo(bend, tip);
        painter.fillPath(star, QColor(255, 255, 255, 238));
    });
}

QImage drawLandscape(int number, const QSize& size) {
    std::mt19937 random(number);
    const auto between = [&](double minimum, double maximum) {
        return std::uniform_real_distribution(minimum, maximum)(random);
    };
    QImage picture(size, QImage::Format_RGB32);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    const double width = size.width(), height = size.height();
    const double hue = between(0, 1);
    QLinearGradient sky(0, 0, 0, height);
    sky.setColorAt(0, QColor::fromHslF(std::fmod(hue + 0.55, 1), 0.45, 0.62));
    sky.setColorAt(0.7, QColor::fromHslF(0.09, 0.85, 0.82));
    painter.fillRect(picture.rect(), sky);
    painter.setBrush(QColor(255, 248, 225));
    painter.drawEllipse(QPointF(width * between(0.2, 0.8), height * between(0.25, 0.45)), height / 14,
                        height / 14);
    for (int ridge = 0; ridge < 5; ++ridge) {
        const double top = height * (0.45 + ridge * 0.11), phase = between(0, 7),
                     swing = height * between(0.03, 0.08), stretch = between(5, 8);
        QPainterPath hills(QPointF(0, height));
        for (double x = 0; x <= width; x += 8)
            hills.lineTo(x, top + swing * std::sin(phase + x / width * stretch) +
                                swing / 3 * std::sin(phase * 2 + x / width * 17));
        hills.lineTo(width, height);
        painter.fillPath(hills, QColor::fromHslF(std::fmod(hue + 0.3, 1), 0.32, 0.62 - ridge * 0.1));
    }
    return picture;
}

namespace {

QByteArray encoded(const QImage& picture, const char* format) {
    QByteArray bytes;
    QBuffer buffer(&bytes);
    buffer.open(QBuffer::WriteOnly);
    picture.save(&buffer, format, 88);
    return bytes;
}

} // namespace

QByteArray asPng(const QImage& picture) {
    return encoded(picture, "PNG");
}

QByteArray asJpeg(const QImage& picture) {
    return encoded(picture, "JPEG");
}

QByteArray asPdf(const QString& heading, const QStringList& lines, const QImage& picture) {
    const auto text = [](const QString& line) {
        return '(' + QString(line).replace('\\', "\\\\").replace('(', "\\(").replace(')', "\\)").toLatin1() +
               ") Tj\n";
    };
    const auto pixels = picture.convertToFormat(QImage::Format_RGB888);
    QByteArray raster;
    for (int row = 0; row < pixels.height(); ++row)
        raster.append(reinterpret_cast<const char*>(pixels.constScanLine(row)), pixels.width() * 3);
    QByteArray page =
        "q 483 0 0 241 56 545 cm /Picture Do Q\nBT 56 500 Td /Bold 22 Tf " + text(heading) + "/Plain 12 Tf\n";
    for (const auto& line : lines)
        page += "0 -22 Td " + text(line);
    page += "ET";

    const auto stream = [](const QByteArray& entries, const QByteArray& content) {
        return "<<" + entries + "/Length " + QByteArray::number(content.size()) + ">>\nstream\n" + content +
               "\nendstream";
    };
    const QByteArray size =
        "/Width " + QByteArray::number(pixels.width()) + "/Height " + QByteArray::number(pixels.height());
    const std::vector<QByteArray> objects{
        "<</Type/Catalog/Pages 2 0 R>>", "<</Type/Pages/Kids[3 0 R]/Count 1>>",
        "<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</XObject<</Picture 5 0 R>>"
        "/Font<</Plain<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>"
        "/Bold<</Type/Font/Subtype/Type1/BaseFont/Helvetica-Bold>>>>>>>>",
        stream({}, page),
        stream("/Type/XObject/Subtype/Image/ColorSpace/DeviceRGB/BitsPerComponent 8" + size, raster)};
    QByteArray file = "%PDF-1.4\n", places;
    for (size_t index = 0; index < objects.size(); ++index) {
        places += QByteArray::number(file.size()).rightJustified(10, '0') + " 00000 n \n";
        file += QByteArray::number(qint64(index) + 1) + " 0 obj\n" + objects[index] + "\nendobj\n";
    }
    const auto start = QByteArray::number(file.size());
    const auto count = QByteArray::number(qint64(objects.size()) + 1);
    return file + "xref\n0 " + count + "\n0000000000 65535 f \n" + places + "trailer\n<</Size " + count +
           "/Root 1 0 R>>\nstartxref\n" + start + "\n%%EOF\n";
}

} // namespace service
