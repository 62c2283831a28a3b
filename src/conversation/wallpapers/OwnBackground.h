#pragma once

#include "ChatBackground.h"
#include "ChatPart.h"

/// The wallpaper of one chat. Without one, the chat shows the wallpaper of the account.
class OwnBackground : public ChatPart {
public:
    explicit OwnBackground(Conversation& conversation);

    /// Nothing if the chat can't have a wallpaper.
    ObservedValue<std::optional<ChatBackgroundFile>> file;
    ChatBackground background;

    /// The wallpaper that the chat shows.
    ChatWallpaper shown() const;
};
