#include "SelfView.h"

#include <QPainter>

SelfView::SelfView(QQuickItem* parent)
    : QQuickPaintedItem(parent) {
    setAntialiasing(true);
    source.onChange(this, [this] {
        disconnect(pictures);
        if (source)
            pictures = connect(source, &VideoSource::pictureChanged, this, [this] { update(); });
        update();
    });
}

void SelfView::paint(QPainter* painter) {
    const QImage picture = source ? source->picture() : QImage();
    if (picture.isNull())
        return;
    // Fill the item, and crop the picture if necessary.
    const QSizeF seen = size().scaled(picture.size(), Qt::KeepAspectRatio);
    const double scale = width() / seen.width();
    QBrush brush(picture);
    brush.setTransform(QTransform(-scale, 0, 0, scale, (width() + scale * picture.width()) / 2,
                                  (height() - scale * picture.height()) / 2));
    painter->setRenderHint(QPainter::SmoothPixmapTransform);
    painter->setPen(Qt::NoPen);
    painter->setBrush(brush);
    painter->drawRoundedRect(boundingRect(), radius, radius);
}

#include "moc_SelfView.cpp"
