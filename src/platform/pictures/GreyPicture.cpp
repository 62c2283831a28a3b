#include "GreyPicture.h"

#include <QPainter>

QImage greyPicture(const QImage& picture, int maxPixels) {
    const bool isLarge = std::max(picture.width(), picture.height()) > maxPixels;
    auto small = isLarge ? picture.scaled(maxPixels, maxPixels, Qt::KeepAspectRatio, Qt::SmoothTransformation)
                         : picture;
    if (small.hasAlphaChannel()) {
        QImage paper(small.size(), QImage::Format_RGB32);
        paper.fill(Qt::white);
        small.setDevicePixelRatio(1);
        QPainter(&paper).drawImage(0, 0, small);
        small = paper;
    }
    return small.convertToFormat(QImage::Format_Grayscale8);
}
