#pragma once

#include "Failure.h"

#include <QImage>

class PictureReader;

/// The person has chosen a photo that can't be read.
class UnreadablePhoto final : public Failure {
public:
    QString description() const override;
};

/// Encodes photos for profiles, groups, contacts and backgrounds. The results contain no metadata, such as
/// the place or the date. Don't call these functions on the main thread.
namespace PhotoEncoding {

/// Returns the picture upright. Its longer side has at most `maximum` pixels.
QImage thumbnail(const PictureReader& source, int maximum);
/// `quality` is between 0 and 1. Transparent parts become white.
QByteArray jpeg(const QImage& picture, double quality);
QByteArray jpeg(const PictureReader& source, int maximum, double quality);

} // namespace PhotoEncoding
