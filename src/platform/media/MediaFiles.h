#pragma once

#include "Task.h"

#include <QImage>

/// These functions read sound and video files without playing them. A sandboxed program decodes the files, at
/// most two at a time. Cancelling the task only prevents work that hasn't started. They throw `MediaFailure`
/// if a file is damaged, or contains no sound or video, and `DecoderFailure` if the program has ended.

/// The first picture of a video, upright and at most 720 pixels wide and high.
struct VideoPoster {
    QImage picture;
    /// In seconds, or 0 if the file doesn't contain its duration.
    double duration = 0;
};
Task<VideoPoster> readPoster(QString path);

/// The waveform and the duration of a recording.
struct SoundSummary {
    /// The loudness of 40 equal parts, from 0 to 1.
    std::vector<double> levels;
    /// The duration of the decoded sound in seconds. The file itself may claim another one.
    double duration = 0;
};
Task<SoundSummary> readSound(QString path);

/// Returns the duration that a sound file claims, but only after decoding its beginning.
Task<double> checkSound(QString path);
