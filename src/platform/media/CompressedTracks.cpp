#include "CompressedTracks.h"

#include <bit>
#include <optional>

namespace {

/// Removes a number from the beginning of the data. The zeros before its first bit tell its length. That bit
/// belongs to an element's id, but not to its size.
std::optional<quint64> takeNumber(QByteArrayView& data, bool isId) {
    const int length = data.isEmpty() ? 0 : std::countl_zero(uchar(data.front())) + 1;
    if (length < 1 || length > 8 || length > data.size())
        return std::nullopt;
    quint64 number = uchar(data.front()) & (isId ? 0xFF : 0xFF >> length);
    for (const char byte : data.first(length).sliced(1))
        number = number << 8 | uchar(byte);
    data = data.sliced(length);
    return number;
}

/// Returns whether `matches` is true for the content of one of the elements with this id.
template <class Matches>
bool any(QByteArrayView elements, quint64 wanted, Matches matches) {
    while (const auto id = takeNumber(elements, true)) {
        const auto size = takeNumber(elements, false);
        if (!size || *size > quint64(elements.size()))
            return false;
        if (id == wanted && matches(elements.first(qsizetype(*size))))
            return true;
        elements = elements.sliced(qsizetype(*size));
    }
    return false;
}

/// Algorithm 3 only removes equal beginnings of all frames. Without a number, the algorithm is zlib.
bool canGrow(QByteArrayView compression) {
    constexpr quint64 algorithm = 0x4254;
    const auto isHarmless = [](QByteArrayView number) {
        return number.endsWith('\3') && number.count('\0') == number.size() - 1;
    };
    return !any(compression, algorithm, isHarmless) ||
           any(compression, algorithm, [&](QByteArrayView number) { return !isHarmless(number); });
}

bool isCompressed(QByteArrayView track) {
    return any(track, /* ContentEncodings */ 0x6D80, [](QByteArrayView encodings) {
        return any(encodings, /* ContentEncoding */ 0x6240, [](QByteArrayView encoding) {
            return any(encoding, /* ContentCompression */ 0x5034, canGrow);
        });
    });
}

} // namespace

bool hasCompressedTracks(QByteArrayView data) {
    constexpr QByteArrayView tracks("\x16\x54\xAE\x6B");
    // Files contain one list. Parsing millions of them, each to the end of the data, would take hours.
    constexpr int maxLists = 10;
    int lists = 0;
    for (auto start = data.indexOf(tracks); start >= 0; start = data.indexOf(tracks, start + 1)) {
        const auto isFound = [](QByteArrayView list) {
            return any(list, /* TrackEntry */ 0xAE, isCompressed);
        };
        if (++lists > maxLists || any(data.sliced(start), 0x1654AE6B, isFound))
            return true;
    }
    return false;
}
