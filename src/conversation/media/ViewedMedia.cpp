#include "ViewedMedia.h"

#include "ChatHistory.h"
#include "ChatMessage.h"
#include "ChatStore.h"
#include "MediaItems.h"

void ViewedMedia::show(const ChatMediaItem::ID& shown, const Conversation& conversation) {
    item = shown;
    session.get<ChatStore>().follow(*this, conversation.id());
}

std::optional<ChatMediaItem> ViewedMedia::finish(Conversation& conversation) {
    const auto viewed = item.value();
    if (!viewed)
        return std::nullopt;
    item = std::nullopt;
    session.get<ChatStore>().follow(*this, {});
    const auto message = conversation.history.loadedMessage(viewed->message);
    if (!message)
        return std::nullopt;
    for (const auto& media : mediaOf(**message, conversation)) {
        const auto found = std::ranges::find(media.photos, *viewed, &ChatMediaItem::id);
        if (found == media.photos.end())
            continue;
        auto changed = frontPhotos.value();
        if (found == media.photos.begin())
            changed.remove(found->group);
        else
            changed[found->group] = *viewed;
        frontPhotos = changed;
        return *found;
    }
    return std::nullopt;
}

std::optional<ChatMediaItem::ID> ViewedMedia::front(const ChatMediaItem::ID& group) const {
    const auto& known = frontPhotos.value();
    const auto found = known.find(group);
    return found == known.end() ? std::nullopt : std::optional(*found);
}

#include "moc_ViewedMedia.cpp"
