#pragma once

#include "ChatWallpaper.h"

#include <QString>

struct Chat;
struct ChatDetails;

/// Where this computer keeps a wallpaper.
struct ChatBackgroundFile {
    QString path;
    bool operator==(const ChatBackgroundFile&) const = default;

    /// For the account's chats that have nothing of their own. None without an account.
    static std::optional<ChatBackgroundFile> ofAllChats(const QString& account);
    /// A chat's own, which direct chats with the same person share. None for a chat that can't have one.
    static std::optional<ChatBackgroundFile>
    ofChat(const Chat& chat, const std::optional<ChatDetails>& details, const QString& account);
    /// Deletes what the chats of the account have of their own.
    static void removeOverrides(const QString& account);

    // Both take their time with a photo.
    void write(const ChatWallpaper& wallpaper) const;
    /// Nothing where there is no file that can be read.
    ChatWallpaper read() const;
};
