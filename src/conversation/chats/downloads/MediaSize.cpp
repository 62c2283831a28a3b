#include "MediaSize.h"

#include "MessagePart.h"

#include <cmath>

QSizeF fit(const QSizeF& size, const QSizeF& room) {
    return size.scaled(room, Qt::KeepAspectRatio);
}

QSizeF displaySize(const MessagePart& part, const QSizeF& room, const std::optional<QSizeF>& preview) {
    std::optional<QSizeF> stored;
    if (part.width >= 1 && part.height >= 1)
        stored = fit(QSizeF(double(*part.width), double(*part.height)), room);
    if (!preview || preview->isEmpty())
        return stored ? *stored : fit(part.type == u"video" ? QSizeF(16, 9) : QSizeF(4, 3), room);

    const auto seen = fit(*preview, room);
    // Keep the size from the message if the difference is only due to rounding, so that the layout doesn't
    // change.
    const bool same = stored && std::abs(stored->width() - seen.width()) < 0.5 &&
                      std::abs(stored->height() - seen.height()) < 0.5;
    return same ? *stored : seen;
}
