#include "SavedThumbnail.h"

#include "PictureForm.h"
#include "PictureReader.h"
#include "PictureThreads.h"

namespace {

constexpr QSizeF room(135, 116);
constexpr int maxSide = 280; // pixels: enough for a screen of twice the density
constexpr qreal cornerRadius = 7;

QSizeF shownSize(const QImage& picture) {
    const auto size = QSizeF(picture.size());
    return size.scaled(room.boundedTo(size), Qt::KeepAspectRatio);
}

QImage thumbnail(const QString& path) {
    const auto picture = PictureReader(path).read(QSize(maxSide, maxSide));
    if (picture.isNull())
        return picture;
    const qreal scale = picture.width() / shownSize(picture).width();
    return shaped(picture, {picture.size(), qRound(cornerRadius * scale)});
}

} // namespace

SavedThumbnail::SavedThumbnail(QQuickItem* parent)
    : ShownPicture(parent) {
    file.onChange(this, [this] {
        loading.reset();
        loading = scope.start(load(file));
    });
}

Task<> SavedThumbnail::load(QString path) {
    const auto picture = co_await onPictureThread([path] { return thumbnail(path); });
    show(picture);
    setImplicitSize(picture.isNull() ? 0 : shownSize(picture).width(),
                    picture.isNull() ? 0 : shownSize(picture).height());
    loaded = !picture.isNull();
}

#include "moc_SavedThumbnail.cpp"
