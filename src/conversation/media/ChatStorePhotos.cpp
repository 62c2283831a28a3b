#include "ChatStore.h"

// How the photos in chats are shown.

void ChatStore::toggleExpanded(const ChatMediaItem::ID& photos) {
    auto expanded = expandedPhotos.value();
    if (!expanded.remove(photos))
        expanded.insert(photos);
    expandedPhotos = expanded;
}
