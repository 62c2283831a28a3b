#include "PendingPoster.h"

#include "MediaFiles.h"
#include "MediaSize.h"
#include "PictureForm.h"
#include "PictureThreads.h"

PendingPoster::PendingPoster() {
    file.onChange(this, [this] {
        reading.reset();
        size = QSizeF();
        if (!file.value().isEmpty())
            reading = scope.start(read(file));
    });
}

Task<> PendingPoster::read(QString path) {
    // Enough for high-resolution screens
    constexpr int scale = 2;
    try {
        const auto poster = co_await readPoster(path);
        const auto room = fit(poster.picture.size(), maximumMediaSize).toSize();
        const PictureForm form{room * scale, radius * scale};
        picture = QVariant(co_await onPictureThread([poster, form] { return shaped(poster.picture, form); }));
        size = room;
    } catch (const std::exception&) {
        // An icon is shown instead.
    }
}

#include "moc_PendingPoster.cpp"
