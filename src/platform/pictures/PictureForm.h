#pragma once

#include <QImage>

class PictureReader;

/// The form in which a picture is shown, in device pixels: scaled to fill the size, cropped, and with round
/// corners.
struct PictureForm {
    QSize size;
    int radius = 0;
    /// See `onOpaqueBackground`.
    bool hasBackground = false;
    bool operator==(const PictureForm&) const = default;
};

/// Adds a background to writing or drawings on a transparent one, so that they are readable everywhere. It is
/// white, or black if the writing is white. Returns other pictures unchanged.
QImage onOpaqueBackground(const QImage& picture);

/// Returns null if there is no picture.
QImage shaped(const QImage& picture, const PictureForm& form);
QImage read(const PictureReader& reader, const PictureForm& form);
