#pragma once

#include "Failure.h"

#include <QImage>

class PictureReader;

/// A photo that the person chose and that can't be used.
class UnreadablePhoto final : public Failure {
public:
    QString description() const override;
};

/// Photos for profiles, groups, contacts and backgrounds. What these functions make holds the picture alone:
/// neither where nor when it was taken. Away from the main thread.
namespace PhotoEncoding {

/// Upright, its longer side no longer than `maximum`.
QImage thumbnail(const PictureReader& source, int maximum);
/// `quality` goes from 0 to 1. What is transparent becomes white.
QByteArray jpeg(const QImage& picture, double quality);
QByteArray jpeg(const PictureReader& source, int maximum, double quality);

} // namespace PhotoEncoding
