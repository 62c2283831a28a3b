#pragma once

#include "MessagePart.h"

#include <QHash>
#include <QObject>
#include <QtQml/qqmlregistration.h>

/// A photo, video or other attachment of a chat, wherever it is shown.
struct ChatMediaItem {
    Q_GADGET
    QML_VALUE_TYPE(chatMediaItem)
    /// There is no attachment, for example because a photo hasn't been sent yet.
    Q_PROPERTY(bool missing READ isMissing)
public:
    struct ID {
        QString message;
        /// The index among the message's attachments.
        int index = 0;
        bool operator==(const ID&) const = default;
        friend size_t qHash(const ID& id, size_t seed = 0) { return qHashMulti(seed, id.message, id.index); }
    };

    ID id;
    /// The first of the photos that were sent together; a video is its own group. If the user has sent them,
    /// `message` is the id of the send.
    ID group;
    MessagePart part;
    /// The URL from which the media could be loaded when this item was created.
    QUrl url;

    bool operator==(const ChatMediaItem&) const = default;

    bool isMissing() const { return url.isEmpty(); }
    bool isVideo() const { return part.type == u"video"; }
    /// The key of the media in the chat's caches.
    QString key() const { return part.mediaKey(); }
};
