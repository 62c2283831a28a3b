#pragma once

#include "PictureForm.h"
#include "PictureReader.h"

/// The frames of an animated picture, which are decoded on request. Must only be used by one thread at a
/// time.
class PictureAnimation {
public:
    /// Returns null if the picture isn't animated.
    static std::shared_ptr<PictureAnimation> open(const QString& file, const PictureForm& form);

    /// Returns the next frame in the given form, or a frame without a picture at the end.
    PictureReader::Frame next();

private:
    PictureAnimation(const QString& file, const PictureForm& form);

    PictureReader reader;
    PictureForm form;
};
