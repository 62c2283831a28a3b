#pragma once

#include "PictureForm.h"

#include <chrono>
#include <memory>
#include <optional>

/// The frames of a moving picture, read one at a time as they are asked for. For one thread at a time.
class PictureAnimation {
public:
    /// None for a still picture.
    static std::shared_ptr<PictureAnimation> open(const QString& file, const PictureForm& form);
    virtual ~PictureAnimation() = default;

    struct Frame {
        QImage picture;
        std::chrono::milliseconds duration{0};
    };
    /// After the last frame comes the first, unless the picture says that it stops: then, and when it is
    /// damaged, there is no picture any more.
    Frame next();

protected:
    /// Without a picture after the last one.
    virtual Frame read() = 0;
    virtual void restart() = 0;

    /// How often all frames are still to be shown; none for ever.
    std::optional<int> rounds;

private:
    PictureForm form;
};
