#pragma once

#include "Failure.h"

#include <QByteArray>

/// Why a picture can't become a sticker.
class StickerFailure final : public Failure {
public:
    enum class Reason {
        /// The file isn't a picture, or the sticker would be too large.
        invalid,
        /// Stickers can't be animated.
        animated
    };
    explicit StickerFailure(Reason reason)
        : reason(reason) {}
    QString description() const override;
    int code() const override { return int(reason); }

    Reason reason;
};

/// Converts a picture file to a sticker: a PNG of at most 512 pixels on a side. This is slow, see
/// `onPictureThread`.
QByteArray stickerPNG(const QString& file);
