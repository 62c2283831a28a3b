#pragma once

#include <QSize>
#include <optional>

class QIODevice;

namespace service {

/// The duration and size of an MP4 or QuickTime file.
struct MovieHeader {
    double seconds = 0;
    /// The size after rotation, or empty if the file contains no video.
    std::optional<QSize> size;
};

/// Returns nothing if the file has another format or is damaged.
std::optional<MovieHeader> readMovieHeader(QIODevice& file);

} // namespace service
