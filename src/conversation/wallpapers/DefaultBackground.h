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

    /// No chat has one of its own any longer. Throws when some are left.
    void applyToAllChats();

Q_SIGNALS:
    void overridesRemoved(bool all);
};
