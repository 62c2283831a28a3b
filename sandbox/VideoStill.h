#pragma once

#include <QImage>
#include <functional>

/// The first picture of a video, rotated upright and at most as large as `room`. Use this only in a process
/// that has called `enterSandbox`.
struct VideoStill {
    QImage picture;
    /// In milliseconds; 0 if the file doesn't contain it.
    int duration = 0;

    /// Loads the decoders. Call this before `enterSandbox`, because it needs files from outside of the
    /// system.
    static void prepare();
    /// Calls `isAllowed` with each size that the file claims, before anything is decoded. Throws
    /// `MediaFailure` if there is no picture.
    static VideoStill read(int file, const QSize& room, std::function<bool(qint64 pixels)> isAllowed);
};
