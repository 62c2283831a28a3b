#pragma once

#include <QByteArray>
#include <QImage>

/// Reads HEIC and AVIF, for which Qt has nothing. Of a file with several pictures it is the main one.
namespace HeifPicture {

/// As the picture is seen, turned upright. Empty when it can't be read.
QSize size(const QByteArray& content);
int count(const QByteArray& content);
QImage read(const QByteArray& content);

} // namespace HeifPicture
