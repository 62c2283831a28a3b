#pragma once

#include <QImage>

/// Prepares a picture for finding codes or text in it: in shades of grey, on white if it is transparent, and
/// scaled down to `maxPixels` in width and height.
QImage greyPicture(const QImage& picture, int maxPixels);
