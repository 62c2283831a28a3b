#pragma once

#include <QByteArrayView>
#include <optional>

/// The kinds of pictures that are shown when they come from others. SVG is none of them: it can name files of
/// this computer.
enum class PictureFormat { jpeg, png, gif, webp, heif };

/// Told by the first bytes alone, whatever a name or a sender says. None for everything else.
std::optional<PictureFormat> pictureFormat(QByteArrayView start);
