#pragma once

#include <QImage>

/// A picture as programs read it that look for codes or text in it: in shades of grey, on white where it is
/// transparent, and no wider or higher than this many pixels.
QImage greyPicture(const QImage& picture, int mostPixels);
