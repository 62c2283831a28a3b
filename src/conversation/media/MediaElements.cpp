#include "MediaElements.h"

#include "ChatMessage.h"
#include "MediaCache.h"
#include "MediaDetails.h"
#include "MediaItems.h"
#include "MediaPreviews.h"
#include "MediaSize.h"
#include "PhotoElements.h"

#include <QCoreApplication>

namespace {

constexpr QSizeF stickerRoom(142, 142);

bool isSound(const MessagePart& part) {
    return part.type == u"audio" || part.type == u"audio_content";
}

QVariantMap missing(const MessagePart& part) {
    const auto text = [](const char* source) { return QCoreApplication::translate("MediaElements", source); };
    return {{"kind", "note"},
            {"iconName", "exclamationmark.circle"},
            {"text", part.stickerId   ? part.label()
                     : part.expired() ? text("Media expired")
                                      : text("Attachment unavailable")}};
}

QSizeF sizeOf(const ChatMediaItem& item, Conversation& conversation) {
    return displaySize(item.part, maximumMediaSize, conversation.get<MediaPreviews>().size(item));
}

QVariantMap photos(const std::vector<ChatMediaItem>& items, Conversation& conversation) {
    std::vector<ShownPhoto> photos;
    for (const auto& item : items)
        photos.push_back({.name = item.part.label(), .media = item, .size = sizeOf(item, conversation)});
    return photosElement(photos, items.front().id.index);
}

/// Returns the element for an attachment that isn't a photo.
QVariantMap other(const MessagePart& part, const ChatMediaItem::ID& id, Conversation& conversation) {
    const auto source = conversation.get<MediaCache>().source(part);
    if (!source)
        return missing(part);
    const ChatMediaItem item{id, id, part, *source};
    QVariantMap element{
        {"media", QVariant::fromValue(item)}, {"name", part.label()}, {"attachment", id.index}};
    if (part.stickerId) {
        element["kind"] = "sticker";
        element["size"] = displaySize(part, stickerRoom);
    } else if (item.isVideo()) {
        element["kind"] = "video";
        element["size"] = sizeOf(item, conversation);
        element["duration"] = durationLabel(part).value_or(QString());
    } else if (part.type == u"voice") {
        element["kind"] = "voice";
    } else {
        element["kind"] = isSound(part) ? "audio" : "file";
        element["details"] = mediaDetails(part);
    }
    return element;
}

} // namespace

QVariantList mediaElements(const ChatMessage& message, Conversation& conversation) {
    QVariantList elements;
    const auto attachments = message.content.attachments();
    for (const auto& media : mediaOf(message, conversation)) {
        if (media.photos.empty())
            elements.append(
                other(attachments[size_t(media.index)], {message.messageId, media.index}, conversation));
        else
            elements.append(photos(media.photos, conversation));
    }
    return elements;
}

QVariantMap mediaElement(const MessagePart& part, Conversation& conversation, const ChatMediaItem::ID& id) {
    const auto source = conversation.get<MediaCache>().source(part);
    const bool isPhoto =
        source && !part.stickerId && (part.type == u"image" || part.type == u"image_content");
    return isPhoto ? photos({{id, id, part, *source}}, conversation) : other(part, id, conversation);
}
