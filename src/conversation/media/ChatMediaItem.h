#pragma once

#include <QHash>
#include <QString>

/// A photo or video of a chat, as the media viewer goes through them.
struct ChatMediaItem {
    struct ID {
        QString message;
        /// Among the message's attachments.
        int index = 0;
        bool operator==(const ID&) const = default;
        friend size_t qHash(const ID& id, size_t seed = 0) { return qHashMulti(seed, id.message, id.index); }
    };
};
