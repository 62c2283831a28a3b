#pragma once

#include "MessagePart.h"

#include <QHash>
#include <QMetaType>

/// A photo or video of a chat, wherever it is shown.
struct ChatMediaItem {
    struct ID {
        QString message;
        /// Among the message's attachments.
        int index = 0;
        bool operator==(const ID&) const = default;
        friend size_t qHash(const ID& id, size_t seed = 0) { return qHashMulti(seed, id.message, id.index); }
    };

    ID id;
    /// The first of the photos that were sent together with it. A message of the user's own goes by the id of
    /// its send there. That of a video is the video.
    ID group;
    MessagePart part;
    /// Where it could be read from when the item was made.
    QUrl url;

    bool operator==(const ChatMediaItem&) const = default;

    bool isVideo() const { return part.type == u"video"; }
    /// Names the media in the chat's caches.
    QString key() const { return part.mediaKey(); }
};
