#include "PictureEnd.h"

#include "PictureFormat.h"

#include <QtEndian>

namespace {

/// Searches for the end marker after the first scan. Before that, there may be a thumbnail with its own end
/// marker.
bool endsJpeg(QByteArrayView content) {
    constexpr char mark = '\xFF';
    constexpr char pass = '\xDA';
    for (qsizetype place = 2; place + 4 <= content.size() && content[place] == mark;) {
        if (content[place + 1] == pass)
            return content.sliced(place).contains(QByteArrayView("\xFF\xD9"));
        place += 2 + qFromBigEndian<quint16>(content.data() + place + 2);
    }
    return false;
}

} // namespace

bool hasPictureEnd(QByteArrayView content) {
    const auto format = pictureFormat(content);
    if (format == PictureFormat::jpeg)
        return endsJpeg(content);
    if (format == PictureFormat::png)
        return content.contains(QByteArrayView("IEND"));
    return format && (format != PictureFormat::webp ||
                      qFromLittleEndian<quint32>(content.data() + 4) <= content.size());
}
