#pragma once

#include "Task.h"

#include <QImage>
#include <QRectF>
#include <vector>

/// A word that was read in a photo.
struct PhotoWord {
    QString text;
    /// Where it stands, as shares of the photo's width and height.
    QRectF place;
    /// What stands between the word before and this one: nothing, a blank or a line end.
    QString gap;
    bool operator==(const PhotoWord&) const = default;
};

/// The words in an upright photo, in reading order; none where there is no text, or where the desktop can't
/// read. Takes seconds, at low priority. Cancelling the task ends the work.
Task<std::vector<PhotoWord>> readPhotoText(QImage photo);

/// The words with the gaps between them.
QString joined(const std::vector<PhotoWord>& words);
