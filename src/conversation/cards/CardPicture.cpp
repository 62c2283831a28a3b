#include "CardPicture.h"

#include <QPainter>

QImage cardPicture(const QImage& picture, const PictureForm& form, Qt::Edges joined) {
    auto shown = shaped(picture, form);
    if (shown.isNull() || !joined || form.radius == 0)
        return shown;
    auto corners = shown.rect();
    if (joined == Qt::BottomEdge)
        corners.setTop(corners.bottom() - form.radius);
    else if (joined == Qt::TopEdge)
        corners.setBottom(corners.top() + form.radius);
    else
        corners.setLeft(corners.right() - form.radius);
    QPainter painter(&shown);
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.drawImage(corners.topLeft(), shaped(picture, {.size = form.size}), corners);
    return shown;
}
