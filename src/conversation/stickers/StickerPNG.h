#pragma once

#include "Failure.h"

#include <QByteArray>

/// A picture can't become a sticker.
class StickerFailure final : public Failure {
public:
    enum class Reason {
        /// It is none, or the sticker would be too large.
        invalid,
        /// Stickers stand still.
        animated
    };
    explicit StickerFailure(Reason reason)
        : reason(reason) {}
    QString description() const override;
    int code() const override { return int(reason); }

    Reason reason;
};

/// The picture in that file as a sticker: a PNG of at most 512 pixels on a side. Takes its time: see
/// `onPictureThread`.
QByteArray stickerPNG(const QString& file);
