#pragma once

#include "ChatBackground.h"
#include "ChatPart.h"

/// The wallpaper of one chat. Without one it shows that of all chats.
class OwnBackground : public ChatPart {
public:
    explicit OwnBackground(Conversation& room);

    /// None for a chat that can't have a wallpaper.
    ObservedValue<std::optional<ChatBackgroundFile>> file;
    ChatBackground background;

    /// What lies behind the chat.
    ChatWallpaper shown() const;

private:
    QPropertyNotifier fileChange;
};
