#pragma once

#include "Task.h"

#include <QImage>

/// What can be learned of files of sound and video without playing them. It happens away from the main
/// thread, few files at a time, and ends when its task is cancelled. Everything throws `MediaFailure` for a
/// file that holds nothing of the kind, or is damaged.

/// A video's first picture, upright and at most 720 pixels wide and high.
struct VideoPoster {
    QImage picture;
    /// In seconds, 0 when the file doesn't say.
    double duration = 0;
};
Task<VideoPoster> readPoster(QString path);

/// The whole of a recording at a glance.
struct SoundSummary {
    /// How loud each fortieth is, from 0 to 1.
    std::vector<double> levels;
    /// What can really be heard: the file itself may tell another length.
    double duration = 0;
};
Task<SoundSummary> readSound(QString path);

/// The length that a file of sound tells, once its beginning could be decoded.
Task<double> checkSound(QString path);
