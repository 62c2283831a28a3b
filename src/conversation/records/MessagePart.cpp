#include "MessagePart.h"

#include "Clock.h"
#include "Dates.h"
#include "ServiceText.h"
#include "ShownName.h"

#include <QCoreApplication>
#include <algorithm>

bool MessagePart::isAttachment() const {
    static constexpr std::array kinds = {u"file",  u"image", u"image_content", u"video",
                                         u"voice", u"audio", u"audio_content", u"expired_attachment"};
    return type && std::ranges::any_of(kinds, [this](const char16_t* kind) { return *type == kind; });
}

bool MessagePart::expired() const {
    if (type == u"expired_attachment" || status == u"expired")
        return true;
    const auto end = expiresAt ? dateFromIso(*expiresAt) : std::nullopt;
    return end && *end <= Clock::date();
}

std::optional<QUrl> MessagePart::mediaURL() const {
    if (!url || status == u"unavailable" || status == u"deleted" || expired())
        return std::nullopt;
    return secureURL(*url);
}

QString MessagePart::mediaKey() const {
    if (mediaId && !mediaId->isEmpty())
        return *mediaId;
    if (type == u"image_content" && contentReferences) {
        const auto media = std::ranges::find(*contentReferences, u"media"_qs, &ContentReference::type);
        if (media != contentReferences->end() && media->mediaId && !media->mediaId->isEmpty())
            return *media->mediaId;
    }
    return url.value_or(QString());
}

QString MessagePart::label() const {
    const auto text = [](const char* source) { return QCoreApplication::translate("MessagePart", source); };
    if (stickerId)
        return mediaURL() ? text("Sticker") : text("Sticker unavailable");
    if (const auto name = shownName(filename.value_or(QString())); !name.isEmpty())
        return name;
    if (!type)
        return text("Attachment");
    if (type == u"image_content")
        return text("Image");
    if (type == u"voice")
        return text("Voice message");
    if (type == u"audio_content")
        return text("Audio");
    return type->left(1).toUpper() + type->mid(1).toLower();
}
