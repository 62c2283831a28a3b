#pragma once

#include <QImage>

/// The loudness of a recording over time, as a row of grey pixels. Use this only in a process that has called
/// `enterSandbox`. Both functions throw `MediaFailure` if the file contains no sound.
struct SoundFile {
    QImage levels;
    /// In milliseconds.
    int duration = 0;

    static SoundFile read(int file);
    /// Only decodes the beginning. `levels` has a single pixel then, and `duration` is what the file claims.
    static SoundFile readStart(int file);
};
