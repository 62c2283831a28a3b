#pragma once

#include "ChatMediaItem.h"
#include "Observed.h"
#include "Session.h"

class Conversation;

/// Knows what the media viewer shows, and which photos it has shown last.
class ViewedMedia : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// The item in the viewer; absent while the viewer is closed.
    QProperty<std::optional<ChatMediaItem::ID>> item;

    /// Called when the viewer shows an item of this chat. The chat's events are subscribed until `finish`.
    void show(const ChatMediaItem::ID& item, const Conversation& conversation);
    /// Called when the viewer closes. Returns the photo that it was showing, which is now in front of its
    /// group. Returns nothing for videos, or if the photo is gone.
    std::optional<ChatMediaItem> finish(Conversation& conversation);

    /// Returns the photo in front of a group, which is the one that was viewed last. Returns nothing if that
    /// is the first one. Bindings can use this.
    std::optional<ChatMediaItem::ID> front(const ChatMediaItem::ID& group) const;

private:
    /// By the first photo of the group.
    QProperty<QHash<ChatMediaItem::ID, ChatMediaItem::ID>> frontPhotos;
};
