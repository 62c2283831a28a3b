#pragma once

#include <QImage>

class PictureReader;

/// How a picture is wanted: as large as it takes to fill the size, cut where it stands over, with round
/// corners. In device pixels.
struct PictureForm {
    QSize size;
    int radius = 0;
    bool operator==(const PictureForm&) const = default;
};

/// Null when there is no picture.
QImage shaped(const QImage& picture, const PictureForm& form);
QImage read(const PictureReader& reader, const PictureForm& form);
