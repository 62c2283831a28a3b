#include "ContactPhoto.h"

#include "PhotoEncoding.h"
#include "PictureReader.h"
#include "PictureThreads.h"

Task<QImage> ContactPhoto::read(PictureForm form) {
    constexpr int maxSide = 800;
    if (whole.value().isNull()) {
        // The item only gets its final position with the next frame. Before that, it could seem visible.
        update();
        co_await nextFrame();
        co_await waitUntilVisible();
        const auto notes = editor->shared_from_this();
        const auto content = co_await notes->photo(QUuid(photo.value()));
        whole = co_await onPictureThread(
            [content] { return PhotoEncoding::thumbnail(PictureReader(content), maxSide); });
    }
    co_return co_await onPictureThread([picture = whole.value().value<QImage>(), form] { //
        return shaped(picture, form);
    });
}

#include "moc_ContactPhoto.cpp"
