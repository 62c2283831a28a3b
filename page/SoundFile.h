#pragma once

#include <QImage>

/// How loud each fortieth of a recording is, as a grey. Only in a program that has been confined. Both throw
/// `MediaFailure` when nothing can be heard.
struct SoundFile {
    QImage levels;
    /// In milliseconds.
    int duration = 0;

    static SoundFile read(int file);
    /// Decodes only the beginning: there is one grey, and the length is what the file tells.
    static SoundFile readStart(int file);
};
