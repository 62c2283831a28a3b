#pragma once

#include <QImage>

class PictureReader;

/// How a picture is wanted: as large as it takes to fill the size, cut where it stands over, with round
/// corners. In device pixels.
struct PictureForm {
    QSize size;
    int radius = 0;
    /// See `onGround`.
    bool grounded = false;
    bool operator==(const PictureForm&) const = default;
};

/// Writing on a transparent ground is made to be read on paper, or else on black: there it lies, whatever is
/// around the picture. Others stay as they are.
QImage onGround(const QImage& picture);

/// Null when there is no picture.
QImage shaped(const QImage& picture, const PictureForm& form);
QImage read(const PictureReader& reader, const PictureForm& form);
