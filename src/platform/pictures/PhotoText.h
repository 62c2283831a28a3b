#pragma once

#include "Task.h"

#include <QImage>
#include <QRectF>
#include <vector>

/// A word that was read in a photo.
struct PhotoWord {
    QString text;
    /// The word's position, as fractions of the photo's width and height.
    QRectF place;
    /// The text between the previous word and this one: nothing, a space or a newline.
    QString gap;
    bool operator==(const PhotoWord&) const = default;
};

/// Returns the words in an upright photo, in reading order, or none if it contains no text or tesseract isn't
/// installed. Takes several seconds, at low priority. Cancelling the task stops the work.
Task<std::vector<PhotoWord>> readPhotoText(QImage photo);

/// The words with the gaps between them.
QString joined(const std::vector<PhotoWord>& words);
