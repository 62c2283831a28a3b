#pragma once

#include "WallpaperTint.h"

#include <QByteArray>
#include <optional>

class PictureReader;

/// The wallpaper behind the messages of a chat: nothing, a colour or a photo.
struct ChatWallpaper {
    std::optional<WallpaperTint::Name> tint;
    /// A JPEG file, or empty.
    QByteArray photo;

    bool operator==(const ChatWallpaper&) const = default;
    bool isStandard() const { return !tint && photo.isEmpty(); }

    /// Reduces the photo to a size that can be stored. Throws if it can't be read. Too slow for the main
    /// thread.
    static ChatWallpaper fromPhoto(const PictureReader& source);

    // Stored as a property list
    QByteArray encoded() const;
    /// Returns an empty wallpaper if the data is damaged.
    static ChatWallpaper decoded(const QByteArray& data);
};
