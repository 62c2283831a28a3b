#include "ChatMediaWindowLayout.h"

#include "MediaSize.h"

namespace ChatMediaWindowLayout {

QRect frame(const QSizeF& media, const QRect& room, std::optional<QPoint> corner) {
    constexpr double maximum = 0.8;
    constexpr int aside = 2 * edge;
    constexpr int above = strip + edge;
    const QPoint start = corner.value_or(room.topLeft());
    const double freeWidth = std::max(room.x() + room.width() - start.x(), minimum.width());
    const double freeHeight = std::max(room.y() + room.height() - start.y(), minimum.height());

    // A narrow picture may be higher than others, until it is as wide as the smallest window.
    const double narrow = (minimum.width() - aside) * media.height() / media.width();
    const QSizeF place(std::max(std::min(maximum * room.width(), freeWidth) - aside, 1.0),
                       std::min(std::max(maximum * room.height() - above, narrow), freeHeight - above));
    const auto fitted = fit(media, place);
    const QSize size(std::min(std::max(qRound(fitted.width()) + aside, minimum.width()), room.width()),
                     std::min(std::max(qRound(fitted.height()) + above, minimum.height()), room.height()));
    if (corner)
        return {*corner, size};
    return {{room.x() + qRound((room.width() - size.width()) / 2.0),
             room.y() + qRound((room.height() - size.height()) / 2.0)},
            size};
}

QRectF mediaArea(const QRectF& window) {
    return window.adjusted(edge, strip, -edge, -edge);
}

QRectF mediaPlace(const QSizeF& media, const QRectF& window) {
    const auto area = mediaArea(window);
    QRectF place({}, fit(media, area.size()));
    place.moveCenter(area.center());
    return place;
}

} // namespace ChatMediaWindowLayout
