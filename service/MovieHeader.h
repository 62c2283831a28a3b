#pragma once

#include <QSize>
#include <optional>

class QIODevice;

namespace service {

/// What an MP4 or QuickTime file says of itself.
struct MovieHeader {
    double seconds = 0;
    /// As it is shown: upright. None when there are no pictures.
    std::optional<QSize> size;
};

/// None when the file is another one, or damaged.
std::optional<MovieHeader> readMovieHeader(QIODevice& file);

} // namespace service
