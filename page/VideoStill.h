#pragma once

#include <QImage>
#include <functional>

/// A video's first picture, upright and at most as large as the room. Only in a program that has been
/// confined.
struct VideoStill {
    QImage picture;
    /// In milliseconds, 0 when the file doesn't say.
    int duration = 0;

    /// Loads the decoders: files outside of the system are needed for that.
    static void prepare();
    /// Asks for leave for each size that the file tells, in pixels, before anything is decoded. Throws
    /// `MediaFailure` when there is no picture.
    static VideoStill read(int file, const QSize& room, std::function<bool(qint64 pixels)> isAllowed);
};
