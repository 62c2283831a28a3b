#include "PhotoEncoding.h"

#include "PictureReader.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QPainter>

QString UnreadablePhoto::description() const {
    return QCoreApplication::translate("PhotoEncoding", "Choose a readable image.");
}

QImage PhotoEncoding::thumbnail(const PictureReader& source, int maximum) {
    const auto picture = source.read({maximum, maximum});
    if (picture.isNull())
        throw UnreadablePhoto();
    return picture;
}

QByteArray PhotoEncoding::jpeg(const QImage& picture, double quality) {
    QImage opaque(picture.size(), QImage::Format_RGB32);
    opaque.fill(Qt::white);
    QPainter(&opaque).drawImage(0, 0, picture);
    QByteArray content;
    QBuffer buffer(&content);
    if (opaque.isNull() || !opaque.save(&buffer, "JPG", qRound(quality * 100)))
        throw UnreadablePhoto();
    return content;
}

QByteArray PhotoEncoding::jpeg(const PictureReader& source, int maximum, double quality) {
    return jpeg(thumbnail(source, maximum), quality);
}
