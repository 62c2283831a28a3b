#pragma once

#include "PictureForm.h"
#include "PictureReader.h"

/// The frames of a moving picture, read one at a time as they are asked for. For one thread at a time.
class PictureAnimation {
public:
    /// None for a still picture.
    static std::shared_ptr<PictureAnimation> open(const QString& file, const PictureForm& form);

    /// In this form. Without a picture when there is none any more.
    PictureReader::Frame next();

private:
    PictureAnimation(const QString& file, const PictureForm& form);

    PictureReader reader;
    PictureForm form;
};
