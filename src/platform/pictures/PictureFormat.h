#pragma once

#include <QByteArrayView>
#include <optional>

/// The formats of pictures from other people that are shown. SVG isn't one of them, because it can refer to
/// files on this computer.
enum class PictureFormat { jpeg, png, gif, webp, heif };

/// Detects the format by the first bytes, regardless of the file's name or media type. Returns nothing for
/// other formats.
std::optional<PictureFormat> pictureFormat(QByteArrayView start);
