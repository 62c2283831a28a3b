#include "ContactPhoto.h"

#include "PhotoEncoding.h"
#include "PictureForm.h"
#include "PictureReader.h"
#include "PictureThreads.h"

void ContactPhoto::load(int size, int radius) {
    scope.cancelAll();
    scope.start(read(size, radius));
}

Task<> ContactPhoto::read(int size, int radius) {
    constexpr int longestSide = 800;
    failed = false;
    const auto notes = editor->shared_from_this();
    try {
        const auto content = co_await notes->photo(QUuid(photo.value()));
        const auto [whole, part] = co_await onPictureThread([content, size, radius] {
            const auto whole = PhotoEncoding::thumbnail(PictureReader(content), longestSide);
            return std::pair(whole, shaped(whole, {.size = {size, size}, .radius = radius}));
        });
        picture = whole;
        tile = part;
    } catch (const std::exception&) {
        failed = true;
    }
}

#include "moc_ContactPhoto.cpp"
