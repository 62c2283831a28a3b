#include "MovieHeader.h"

#include <QIODevice>
#include <QtEndian>

namespace service {

namespace {

/// The largest header that is read, in bytes. The film itself is never read.
constexpr qint64 headerLimit = 32 << 20;

template <class Number>
Number numberAt(const QByteArray& bytes, qsizetype place) {
    return place + qsizetype(sizeof(Number)) <= bytes.size()
               ? qFromBigEndian<Number>(bytes.constData() + place)
               : 0;
}

/// Calls `take` with the type and the content of each complete box.
template <class Take>
void eachBox(const QByteArray& bytes, const Take& take) {
    for (qsizetype place = 0; place + 8 <= bytes.size();) {
        const auto size = numberAt<quint32>(bytes, place);
        if (size < 8 || size > quint64(bytes.size() - place))
            return;
        take(bytes.mid(place + 4, 4), bytes.mid(place + 8, size - 8));
        place += size;
    }
}

double secondsOf(const QByteArray& header) {
    const bool isLong = numberAt<quint8>(header, 0) == 1;
    const double scale = numberAt<quint32>(header, isLong ? 20 : 12);
    const double length = isLong ? double(numberAt<quint64>(header, 24)) : numberAt<quint32>(header, 16);
    return scale > 0 ? length / scale : 0;
}

/// The size of the upright picture. Phones store their videos sideways, with a matrix that rotates them.
std::optional<QSize> sizeOf(const QByteArray& track) {
    const qsizetype matrix = numberAt<quint8>(track, 0) == 1 ? 52 : 40;
    const QSize size(numberAt<quint32>(track, matrix + 36) >> 16,
                     numberAt<quint32>(track, matrix + 40) >> 16);
    if (size.isEmpty())
        return std::nullopt;
    const bool isRightToLeft =
        numberAt<quint32>(track, matrix) == 0 && numberAt<quint32>(track, matrix + 4) != 0;
    return isRightToLeft ? size.transposed() : size;
}

MovieHeader parse(const QByteArray& movie) {
    MovieHeader header;
    eachBox(movie, [&](const QByteArray& type, const QByteArray& content) {
        if (type == "mvhd")
            header.seconds = secondsOf(content);
        if (type == "trak")
            eachBox(content, [&](const QByteArray& part, const QByteArray& track) {
                if (part == "tkhd" && !header.size)
                    header.size = sizeOf(track);
            });
    });
    return header;
}

} // namespace

std::optional<MovieHeader> readMovieHeader(QIODevice& file) {
    for (qint64 place = 0; file.seek(place);) {
        const auto head = file.read(16);
        qint64 size = numberAt<quint32>(head, 0), headSize = 8;
        if (size == 1) {
            size = numberAt<qint64>(head, 8);
            headSize = 16;
        }
        const auto type = head.mid(4, 4);
        if ((place == 0 && type != "ftyp") || size < headSize || size > file.size() - place)
            return std::nullopt;
        if (type == "moov") {
            if (size > headerLimit || !file.seek(place + headSize))
                return std::nullopt;
            return parse(file.read(size - headSize));
        }
        place += size;
    }
    return std::nullopt;
}

} // namespace service
