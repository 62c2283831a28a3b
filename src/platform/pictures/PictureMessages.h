#pragma once

#include <QSize>

// The messages between `SandboxedPicture` and the program that decodes pictures, `sandbox/picture.cpp`.

/// Larger pictures aren't decoded. Phones take photos of 48 million pixels, and some cameras larger ones.
constexpr qint64 maxPicturePixels = 75'000'000;

/// A question about a file. The open file is sent with the first question about it. After the last one,
/// `none` closes the file and has no answer. An open file would keep its disk space after it is deleted, and
/// prevent ejecting its drive.
struct PictureRequest {
    enum What : qint32 { none, size, count, picture, nextFrame, still, sound, soundStart };
    What what = size;
    /// The size that the picture should fit into, or fill if `fills` is true. If it is empty, the picture
    /// isn't scaled.
    QSize room;
    qint32 fills = false;
};

/// The answer to a question. The pixels of a picture are in the shared memory that was sent with the
/// connection, with four bytes each.
struct PictureReply {
    /// The size of the requested picture, and that of the original in the file.
    QSize size, whole;
    qint32 isClear = false;
    /// The number of pictures, or the duration of this frame, the video or the sound in milliseconds.
    qint32 number = 0;
};
