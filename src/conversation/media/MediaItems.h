#pragma once

#include "ChatMediaItem.h"
#include "ChatPart.h"
#include "History.h"

/// What a message shows of its attachments, in their order: photos that follow each other, or another one.
struct MessageMedia {
    /// None for another attachment.
    std::vector<ChatMediaItem> photos;
    /// Among the message's attachments: the first one here.
    int index = 0;
    bool operator==(const MessageMedia&) const = default;
};
std::vector<MessageMedia> mediaOf(const ChatMessage& message, Conversation& room);
/// The photos and videos of one message.
std::vector<ChatMediaItem> mediaItems(const ChatMessage& message, Conversation& room);

/// The photos and videos of a chat's loaded messages in their order, as the viewer pages through them.
class MediaItems : public ChatPart {
    Q_OBJECT
public:
    explicit MediaItems(Conversation& room);

    const std::vector<ChatMediaItem>& all();
    std::vector<ChatMediaItem> photos();
    /// The same one as its message has it now: its address may be another one.
    ChatMediaItem newest(const ChatMediaItem& item);

Q_SIGNALS:
    /// Messages have come or gone: `all` may be another list.
    void changed();

private:
    /// The messages that `items` were made of.
    std::vector<SharedMessage> rows;
    std::vector<ChatMediaItem> items;
};
