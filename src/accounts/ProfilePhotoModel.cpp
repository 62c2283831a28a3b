#include "ProfilePhotoModel.h"

#include "FileChooser.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "PhotoEncoding.h"
#include "PictureReader.h"
#include "PictureThreads.h"

#include <QStandardPaths>

namespace {

constexpr int maxSide = 2048;
constexpr double quality = 0.9;

/// Rounds halves away from zero.
int nearest(double value) {
    return int(std::lround(value));
}

} // namespace

ProfilePhotoModel::ProfilePhotoModel() {
    zoom = 1;
    picture.setBinding(
        [this] { return image.value().isNull() ? QVariant() : QVariant::fromValue(image.value()); });
    place.setBinding([this] {
        const auto size = image.value().size();
        if (size.isEmpty())
            return QRectF();
        const auto part = crop(size, zoom, offset.value() + dragged.value());
        const auto scale = double(diameter) / part.width();
        return QRectF(-part.x() * scale, -part.y() * scale, size.width() * scale, size.height() * scale);
    });
    // Keep the same point of the picture in the centre of the circle.
    zoom.onChange(this, [this] { offset = offset.value() * (zoom / std::exchange(lastZoom, zoom)); });
}

QRect ProfilePhotoModel::crop(const QSize& picture, double zoom, const QPointF& offset) {
    const int side = std::max(1, nearest(std::min(picture.width(), picture.height()) / zoom));
    const auto place = [side](int length, double moved) {
        const auto free = length - side;
        return nearest(std::clamp(free / 2.0 - side * moved / diameter, 0.0, double(free)));
    };
    return {place(picture.width(), offset.x()), place(picture.height(), offset.y()), side, side};
}

QPointF ProfilePhotoModel::clampedOffset(const QPointF& wanted) const {
    const auto part = crop(image.value().size(), zoom, wanted);
    const auto scale = double(diameter) / part.width();
    return {scale * (image.value().width() / 2.0 - (part.x() + part.width() / 2.0)),
            scale * (image.value().height() / 2.0 - (part.y() + part.height() / 2.0))};
}

void ProfilePhotoModel::choosePhoto() {
    choose(QStandardPaths::writableLocation(QStandardPaths::PicturesLocation));
}

void ProfilePhotoModel::chooseFile() {
    choose({});
}

void ProfilePhotoModel::choose(const QString& folder) {
    if (!busy)
        scope.start(load(folder));
}

Task<> ProfilePhotoModel::load(QString folder) {
    try {
        const auto chosen = co_await chooseFiles(
            {.title = tr("Choose photo…"), .folder = folder, .filters = {FileChoice::photos()}});
        if (chosen.isEmpty())
            co_return;
        busy = true;
        error = QString();
        const auto read = co_await onPictureThread([file = chosen.front().toLocalFile()] {
            return PhotoEncoding::thumbnail(PictureReader(file), maxSide);
        });
        zoom = 1;
        offset = QPointF();
        image = read;
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    busy = false;
}

void ProfilePhotoModel::cancel() {
    image = QImage();
    error = QString();
}

void ProfilePhotoModel::drag(double x, double y) {
    // After zooming out, the offset may extend beyond the picture. Without this, the picture wouldn't move at
    // the beginning of the drag.
    if (dragged.value().isNull())
        offset = clampedOffset(offset);
    dragged = QPointF(x, y);
}

void ProfilePhotoModel::drop() {
    offset = clampedOffset(offset.value() + dragged.value());
    dragged = QPointF();
}

void ProfilePhotoModel::save(Session session, Store store) {
    if (busy || image.value().isNull())
        return;
    // Set immediately, so that a second click has no effect.
    busy = true;
    scope.start(send(std::move(session), std::move(store)));
}

Task<> ProfilePhotoModel::send(Session session, Store store) {
    error = QString();
    try {
        const auto part = crop(image.value().size(), zoom, offset);
        co_await session.get<PendingWork>().finish([whole = image.value(), part, store]() -> Task<> {
            const auto photo =
                co_await onPictureThread([=] { return PhotoEncoding::jpeg(whole.copy(part), quality); });
            if (photo.isEmpty())
                throw NetworkError(NetworkError::Kind::invalidResponse);
            co_await store(photo);
        });
        busy = false;
        Q_EMIT saved();
    } catch (const std::exception& failure) {
        error = describe(failure);
        busy = false;
    }
}

#include "moc_ProfilePhotoModel.cpp"
