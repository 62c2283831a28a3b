#pragma once

#include <QImage>
#include <memory>
#include <optional>

class PictureDecoder;

/// The frames of a moving picture, read one at a time as they are asked for.
class MovingPicture {
public:
    /// None for a still picture.
    static std::unique_ptr<MovingPicture> open(const PictureDecoder& picture);
    virtual ~MovingPicture() = default;

    struct Frame {
        QImage picture;
        int milliseconds = 0;
    };
    /// As `PictureReader::next`.
    Frame next(const QSize& room);

protected:
    /// Without a picture after the last one.
    virtual Frame read() = 0;
    virtual void restart() = 0;

    /// How often all frames are still to be shown; none for ever.
    std::optional<int> rounds;
};
