#include "PictureFormat.h"

#include <algorithm>
#include <array>

namespace {

/// Includes both HEIC and AVIF.
bool isHeif(QByteArrayView start) {
    if (start.size() < 12 || start.sliced(4, 4) != "ftyp")
        return false;
    constexpr std::array<QByteArrayView, 9> brands{"heic", "heix", "heim", "heis", "mif1",
                                                   "avif", "avis", "hevc", "msf1"};
    return std::ranges::find(brands, start.sliced(8, 4)) != brands.end();
}

} // namespace

std::optional<PictureFormat> pictureFormat(QByteArrayView start) {
    if (start.startsWith("\xFF\xD8\xFF"))
        return PictureFormat::jpeg;
    if (start.startsWith("\x89PNG\r\n\x1A\n"))
        return PictureFormat::png;
    if (start.startsWith("GIF87a") || start.startsWith("GIF89a"))
        return PictureFormat::gif;
    if (start.startsWith("RIFF") && start.size() >= 12 && start.sliced(8, 4) == "WEBP")
        return PictureFormat::webp;
    if (isHeif(start))
        return PictureFormat::heif;
    return std::nullopt;
}
