#include "PictureForm.h"

#include "PictureReader.h"

#include <QPainter>

QImage shaped(const QImage& picture, const PictureForm& form) {
    if (picture.isNull())
        return {};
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
