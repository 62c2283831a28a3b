#pragma once

#include "ChatMediaItem.h"
#include "Session.h"

class Conversation;

/// What the media viewer shows of a session's chats, and what it leaves behind in them.
class ViewedMedia : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// None while the viewer is closed.
    QProperty<std::optional<ChatMediaItem::ID>> item;

    /// The viewer shows an item of this chat: until it ends, what happens there is followed.
    void show(const ChatMediaItem::ID& item, const Conversation& room);
    /// The viewer closes. Gives the photo that it showed, which now lies in front of those that were sent
    /// with it; none for a video, and when it has gone.
    std::optional<ChatMediaItem> finish(Conversation& room);

    /// Of a group of photos the one that was viewed last, which lies in front; none for the first one.
    /// Bindings follow it.
    std::optional<ChatMediaItem::ID> front(const ChatMediaItem::ID& group) const;

private:
    /// By the group's first photo.
    QProperty<QHash<ChatMediaItem::ID, ChatMediaItem::ID>> fronts;
};
