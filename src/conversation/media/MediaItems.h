#pragma once

#include "ChatMediaItem.h"
#include "ChatPart.h"
#include "History.h"

/// A part of a message's attachments that is shown together: adjacent photos, or any other attachment.
struct MessageMedia {
    /// Empty for other attachments.
    std::vector<ChatMediaItem> photos;
    /// The index of the first one among the message's attachments.
    int index = 0;
    bool operator==(const MessageMedia&) const = default;
};
std::vector<MessageMedia> mediaOf(const ChatMessage& message, Conversation& conversation);
/// The photos and videos of one message.
std::vector<ChatMediaItem> mediaItems(const ChatMessage& message, Conversation& conversation);

/// The photos and videos in the loaded messages of a chat, in the order in which the viewer shows them.
class MediaItems : public ChatPart {
    Q_OBJECT
public:
    explicit MediaItems(Conversation& conversation);

    const std::vector<ChatMediaItem>& all();
    std::vector<ChatMediaItem> photos();
    /// Returns the item with its current address, which may have changed.
    ChatMediaItem newest(const ChatMediaItem& item);

Q_SIGNALS:
    /// Messages have changed, so that `all` may return other items.
    void changed();

private:
    /// The messages that `items` belong to.
    std::vector<SharedMessage> rows;
    std::vector<ChatMediaItem> items;
};
