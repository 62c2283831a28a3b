#include "LinkPicture.h"

#include "ChatLinkPreviews.h"
#include "WebPictures.h"

bool LinkPicture::isSet() const {
    return conversation.value() && WebPictures::address(source);
}

QImage LinkPicture::cached(const PictureForm& form) const {
    return conversation->get<ChatLinkPreviews>().cached(source, form, edges());
}

Task<QImage> LinkPicture::read(PictureForm form) {
    // Don't load pictures that are only scrolled past.
    co_await sleepFor(160ms);
    co_return co_await conversation->get<ChatLinkPreviews>().image(source, form, edges());
}

#include "moc_LinkPicture.cpp"
