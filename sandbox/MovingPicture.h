#pragma once

#include <QImage>
#include <memory>
#include <optional>

class PictureDecoder;

/// Reads the frames of an animated picture, one at a time.
class MovingPicture {
public:
    /// Returns null if the format doesn't support animations.
    static std::unique_ptr<MovingPicture> open(const PictureDecoder& picture);
    virtual ~MovingPicture() = default;

    struct Frame {
        QImage picture;
        int milliseconds = 0;
    };
    /// See `PictureReader::next`.
    Frame next(const QSize& room);

protected:
    /// Returns a frame without a picture after the last one.
    virtual Frame read() = 0;
    virtual void restart() = 0;

    /// How many more times the animation is shown, including the current one; empty if it repeats forever.
    std::optional<int> remainingLoops;
};
