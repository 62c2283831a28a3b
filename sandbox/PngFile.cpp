#include "PngFile.h"

#include <QtEndian>
#include <algorithm>
#include <array>

namespace {

constexpr QByteArrayView signature("\x89PNG\r\n\x1A\n");

quint32 number(QByteArrayView bytes, qsizetype at) {
    return qFromBigEndian<quint32>(bytes.data() + at);
}

/// Reads a length. It is limited, because lengths beyond those of any picture could overflow.
int distance(QByteArrayView bytes, qsizetype at) {
    return int(std::min(number(bytes, at), 1u << 24));
}

quint16 smallNumber(QByteArrayView bytes, qsizetype at) {
    return qFromBigEndian<quint16>(bytes.data() + at);
}

void append(QByteArray& target, quint32 number) {
    const quint32 bytes = qToBigEndian(number);
    target.append(reinterpret_cast<const char*>(&bytes), sizeof bytes);
}

/// The checksum (CRC) of a PNG chunk.
quint32 checkSum(QByteArrayView bytes) {
    static const auto table = [] {
        std::array<quint32, 256> table;
        for (quint32 index = 0; index < table.size(); ++index) {
            quint32 value = index;
            for (int bit = 0; bit < 8; ++bit)
                value = value & 1 ? 0xEDB88320 ^ (value >> 1) : value >> 1;
            table[index] = value;
        }
        return table;
    }();
    quint32 sum = 0xFFFFFFFF;
    for (const auto byte : bytes)
        sum = table[(sum ^ quint8(byte)) & 0xFF] ^ (sum >> 8);
    return ~sum;
}

void appendPiece(QByteArray& target, QByteArrayView named) {
    append(target, quint32(named.size() - 4));
    target.append(named);
    append(target, checkSum(named));
}

PngFile::Frame frameOf(QByteArrayView control) {
    const auto parts = smallNumber(control, 22);
    const std::chrono::milliseconds duration(smallNumber(control, 20) * 1000 / (parts ? parts : 100));
    using End = PngFile::Frame::End;
    return {.place = QRect(distance(control, 12), distance(control, 16), distance(control, 4),
                           distance(control, 8)),
            .duration = duration,
            .isBlended = control[25] == 1,
            .end = control[24] == 1   ? End::isCleared
                   : control[24] == 2 ? End::isTakenBack
                                      : End::stays};
}

} // namespace

PngFile::PngFile(const QByteArray& file)
    : content(file) {
    for (QByteArrayView rest = QByteArrayView(content).sliced(signature.size()); rest.size() >= 12;) {
        const qsizetype length = number(rest, 0);
        if (length > rest.size() - 12)
            break;
        const auto named = rest.sliced(4, length + 4);
        const auto name = named.first(4);
        const auto piece = named.sliced(4);
        rest = rest.sliced(length + 12);
        if (name == "IHDR" && length == 13 && kind.isEmpty()) {
            size = {distance(piece, 0), distance(piece, 4)};
            kind = piece.sliced(8);
        } else if (name == "PLTE" || name == "tRNS" || name == "iCCP" || name == "sRGB" || name == "gAMA" ||
                   name == "cHRM") {
            colors.push_back(named);
        } else if (name == "acTL" && length == 8) {
            loopCount = number(piece, 4);
        } else if (name == "fcTL" && length == 26) {
            frames.push_back(frameOf(piece));
        } else if (name == "IDAT") {
            data.push_back(piece);
            if (!frames.empty())
                frames.back().data.push_back(piece);
        } else if (name == "fdAT" && length > 4 && !frames.empty()) {
            frames.back().data.push_back(piece.sliced(4));
        } else if (name == "IEND") {
            break;
        }
    }
    const QRect whole(QPoint(), size);
    std::erase_if(frames, [&](const Frame& frame) {
        return frame.data.empty() || frame.place.isEmpty() || !whole.contains(frame.place);
    });
    if (frames.size() == 1)
        frames.clear();
}

QByteArray PngFile::still() const {
    return assemble(size, data);
}

QByteArray PngFile::picture(const Frame& frame) const {
    return assemble(frame.place.size(), frame.data);
}

QByteArray PngFile::assemble(const QSize& size, const std::vector<QByteArrayView>& data) const {
    QByteArray header("IHDR");
    append(header, quint32(size.width()));
    append(header, quint32(size.height()));
    header.append(kind);
    QByteArray file = signature.toByteArray();
    appendPiece(file, header);
    for (const auto& piece : colors)
        appendPiece(file, piece);
    QByteArray picture("IDAT");
    for (const auto& piece : data)
        picture.append(piece);
    appendPiece(file, picture);
    appendPiece(file, "IEND");
    return file;
}
