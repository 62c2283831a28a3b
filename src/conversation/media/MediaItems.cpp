#include "MediaItems.h"

#include "ChatHistory.h"
#include "ChatMessage.h"
#include "MediaCache.h"

std::vector<MessageMedia> mediaOf(const ChatMessage& message, Conversation& conversation) {
    if (message.recalled() || !message.visible())
        return {};
    const auto attachments = message.content.attachments();
    if (attachments.empty())
        return {};
    const auto& cache = conversation.get<MediaCache>();
    const auto group = message.isOwn(conversation.accountID()) ? message.sendID().value_or(message.messageId)
                                                               : message.messageId;
    std::vector<MessageMedia> media;
    for (int index = 0; index < int(attachments.size()); ++index) {
        const auto& part = attachments[size_t(index)];
        const bool isPhoto = (part.type == u"image" || part.type == u"image_content") && !part.stickerId;
        const auto source = isPhoto ? cache.source(part) : std::nullopt;
        const bool follows = source && !media.empty() && !media.back().photos.empty();
        if (!follows)
            media.push_back({{}, index});
        if (source)
            media.back().photos.push_back(
                {{message.messageId, index}, {group, media.back().index}, part, *source});
    }
    return media;
}

std::vector<ChatMediaItem> mediaItems(const ChatMessage& message, Conversation& conversation) {
    std::vector<ChatMediaItem> items;
    for (const auto& media : mediaOf(message, conversation)) {
        items.insert(items.end(), media.photos.begin(), media.photos.end());
        if (!media.photos.empty())
            continue;
        const auto part = message.content.attachments()[size_t(media.index)];
        const ChatMediaItem::ID id{message.messageId, media.index};
        if (const auto source = conversation.get<MediaCache>().source(part); source && part.type == u"video")
            items.push_back({id, id, part, *source});
    }
    return items;
}

MediaItems::MediaItems(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation.history, &ChatHistory::changed, this, &MediaItems::changed);
    // These also concern messages that are only loaded as a part of the older history.
    connect(&conversation.history, &ChatHistory::updated, this, &MediaItems::changed);
    connect(&conversation.history, &ChatHistory::withdrawn, this, &MediaItems::changed);
}

const std::vector<ChatMediaItem>& MediaItems::all() {
    auto loaded = conversation.history.loadedRows();
    if (loaded == rows)
        return items;
    rows = std::move(loaded);
    items.clear();
    for (const auto& message : rows)
        std::ranges::move(mediaItems(*message, conversation), std::back_inserter(items));
    return items;
}

std::vector<ChatMediaItem> MediaItems::photos() {
    auto photos = all();
    std::erase_if(photos, &ChatMediaItem::isVideo);
    return photos;
}

ChatMediaItem MediaItems::newest(const ChatMediaItem& item) {
    const auto& known = all();
    const auto found = std::ranges::find(known, item.id, &ChatMediaItem::id);
    return found == known.end() ? item : *found;
}

#include "moc_MediaItems.cpp"
