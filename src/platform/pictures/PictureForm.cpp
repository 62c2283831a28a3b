#include "PictureForm.h"

#include "PictureReader.h"

#include <QPainter>
#include <algorithm>

namespace {

/// Returns the background colour that a picture needs. Returns nothing if enough of it is opaque to be
/// visible on any background.
std::optional<QColor> neededBackground(const QImage& picture) {
    constexpr int samples = 256;
    constexpr int faint = 40;
    const int step = std::max({1, picture.width() / samples, picture.height() / samples});
    int all = 0, clear = 0, dark = 0, light = 0;
    for (int y = step / 2; y < picture.height(); y += step)
        for (int x = step / 2; x < picture.width(); x += step) {
            // `pixel` would return premultiplied colours, which are darker if they are transparent.
            const auto pixel = picture.pixelColor(x, y).rgba();
            ++all;
            if (qAlpha(pixel) < faint)
                ++clear;
            else if (qGray(pixel) < 96)
                ++dark;
            else if (qGray(pixel) > 160)
                ++light;
        }
    if (clear * 4 < all)
        return std::nullopt;
    // Drawings with white areas also have dark lines, so they need a white background.
    return light > dark * 100 ? Qt::black : Qt::white;
}

} // namespace

QImage onOpaqueBackground(const QImage& picture) {
    const auto ground = picture.hasAlphaChannel() ? neededBackground(picture) : std::nullopt;
    if (!ground)
        return picture;
    QImage whole(picture.size(), QImage::Format_RGB32);
    whole.fill(*ground);
    QPainter(&whole).drawImage(0, 0, picture);
    return whole;
}

QImage shaped(const QImage& original, const PictureForm& form) {
    if (original.isNull())
        return {};
    const auto picture = form.hasBackground ? onOpaqueBackground(original) : original;
    QImage shaped(form.size, QImage::Format_ARGB32_Premultiplied);
    shaped.fill(Qt::transparent);
    QPainter painter(&shaped);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    const QSizeF size = QSizeF(picture.size()).scaled(form.size, Qt::KeepAspectRatioByExpanding);
    QRectF place(QPointF(), size);
    place.moveCenter(QRectF(shaped.rect()).center());
    QBrush brush(picture);
    brush.setTransform(QTransform::fromTranslate(place.x(), place.y())
                           .scale(size.width() / picture.width(), size.height() / picture.height()));
    painter.setPen(Qt::NoPen);
    painter.setBrush(brush);
    painter.drawRoundedRect(shaped.rect(), form.radius, form.radius);
    return shaped;
}

QImage read(const PictureReader& reader, const PictureForm& form) {
    return shaped(reader.read(form.size, Qt::KeepAspectRatioByExpanding), form);
}
