#pragma once

#include <QByteArray>
#include <QImage>

/// Reads HEIC and AVIF files, which Qt doesn't support. Uses the main picture if a file contains several.
namespace HeifPicture {

/// The size after the picture has been rotated upright, or empty if it can't be read.
QSize size(const QByteArray& content);
int count(const QByteArray& content);
QImage read(const QByteArray& content);

} // namespace HeifPicture
