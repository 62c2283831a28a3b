#pragma once

#include "ChatWallpaper.h"

#include <QString>

struct Chat;
struct ChatDetails;

/// The file in which this computer stores a wallpaper.
struct ChatBackgroundFile {
    QString path;
    bool operator==(const ChatBackgroundFile&) const = default;

    /// The wallpaper of the account's chats that have none of their own. Returns nothing without an account.
    static std::optional<ChatBackgroundFile> ofAllChats(const QString& account);
    /// A chat's own wallpaper, which direct chats with the same person share. Returns nothing if the chat
    /// can't have one.
    static std::optional<ChatBackgroundFile>
    ofChat(const Chat& chat, const std::optional<ChatDetails>& details, const QString& account);
    /// Deletes the chats' own wallpapers.
    static void removeOverrides(const QString& account);

    // Both are slow if the wallpaper is a photo.
    void write(const ChatWallpaper& wallpaper) const;
    /// Returns an empty wallpaper if there is no readable file.
    ChatWallpaper read() const;
};
