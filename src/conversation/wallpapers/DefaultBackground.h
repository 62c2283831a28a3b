#pragma once

#include "ChatBackground.h"
#include "Session.h"

/// The wallpaper of all chats of the account that have none of their own.
class DefaultBackground : public SessionPart {
    Q_OBJECT
public:
    explicit DefaultBackground(Session session);

    const std::optional<ChatBackgroundFile> file;
    ChatBackground background;

    /// Deletes the chats' own wallpapers. Throws if some of them couldn't be deleted.
    void applyToAllChats();

Q_SIGNALS:
    void overridesRemoved(bool all);
};
