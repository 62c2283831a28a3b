#pragma once

#include <QString>

/// A photo or video of a chat, as the media viewer goes through them.
struct ChatMediaItem {
    struct ID {
        QString message;
        /// Among the message's parts.
        int index = 0;
        bool operator==(const ID&) const = default;
    };
};
