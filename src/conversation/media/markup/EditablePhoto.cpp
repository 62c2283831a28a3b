#include "EditablePhoto.h"

#include "Attachment.h"
#include "NetworkError.h"
#include "PictureReader.h"
#include "PictureThreads.h"

#include <QCoreApplication>
#include <cmath>

namespace {

constexpr double maxPixels = 20'000'000;

NetworkError movingPictureError() {
    return NetworkError::serverError(
        QCoreApplication::translate("EditablePhoto", "Choose a still photo to edit."));
}

QImage read(const QString& file) {
    const PictureReader reader(file);
    if (reader.count() != 1)
        throw movingPictureError();
    const auto size = reader.size();
    const auto scale =
        std::min(1.0, std::sqrt(maxPixels / std::max(1.0, double(size.width()) * size.height())));
    const int longest = int(scale * std::max(size.width(), size.height()));
    const auto picture = reader.read({longest, longest});
    if (picture.isNull())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    return picture;
}

} // namespace

Task<ChatScreenshot> editablePhoto(Attachment photo) {
    if (!photo.canEditPhoto())
        throw movingPictureError();
    co_return ChatScreenshot{
        .image = co_await onPictureThread([file = photo.url.toLocalFile()] { return read(file); })};
}
