#pragma once

#include "WallpaperTint.h"

#include <QByteArray>
#include <optional>

class PictureReader;

/// What lies behind the messages of a chat: nothing, a colour or a photo.
struct ChatWallpaper {
    std::optional<WallpaperTint::Name> tint;
    /// A JPEG; empty for none.
    QByteArray photo;

    bool operator==(const ChatWallpaper&) const = default;
    bool isStandard() const { return !tint && photo.isEmpty(); }

    /// Small enough to be kept. Throws when the picture can't be read. Away from the main thread.
    static ChatWallpaper fromPhoto(const PictureReader& source);

    // As a property list
    QByteArray encoded() const;
    /// Damaged data stands for nothing.
    static ChatWallpaper decoded(const QByteArray& data);
};
