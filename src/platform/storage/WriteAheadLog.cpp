#include "WriteAheadLog.h"

#include <QFile>
#include <QtEndian>
#include <set>

// See the documentation of SQLite's file format: https://www.sqlite.org/fileformat2.html

namespace {

constexpr qsizetype logHeadSize = 32, frameHeadSize = 24;
constexpr qsizetype frameSize = frameHeadSize + WriteAheadLog::pageSize;

QByteArray beginningOf(const QString& path, qint64 maximum) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.read(std::min(maximum, file.size())) : QByteArray();
}

/// Calculates SQLite's checksum, which continues that of the previous bytes. It uses the computer's own byte
/// order.
quint64 checksum(QByteArrayView bytes, quint64 before = 0) {
    auto first = quint32(before >> 32);
    auto second = quint32(before);
    for (qsizetype place = 0; place < bytes.size(); place += 8) {
        first += qFromUnaligned<quint32>(bytes.data() + place) + second;
        second += qFromUnaligned<quint32>(bytes.data() + place + 4) + first;
    }
    return quint64(first) << 32 | second;
}

/// Checks the checksum of a frame. It depends on that of the previous frame, so a damaged frame also
/// invalidates the next one.
bool isSound(QByteArrayView frame, quint64 before) {
    return checksum(frame.sliced(frameHeadSize), checksum(frame.first(8), before)) ==
           qFromBigEndian<quint64>(frame.data() + 16);
}

/// Also checks the magic number, because a power cut often leaves only zeros, whose checksum is right.
bool isHeadSound(QByteArrayView log) {
    constexpr quint32 magic = 0x377f0682;
    return (qFromBigEndian<quint32>(log.data()) & ~1U) == magic &&
           checksum(log.first(24)) == qFromBigEndian<quint64>(log.data() + 24);
}

/// Returns the salt, which is the same in the log's header and all its frames. If the header is damaged, it
/// comes from the first intact frame. Empty if there is none.
QByteArray saltOfFrames(QByteArrayView log) {
    auto before = qFromBigEndian<quint64>(log.data() + 24);
    for (auto place = logHeadSize; place + frameSize <= log.size(); place += frameSize) {
        const auto frame = log.sliced(place, frameSize);
        const auto salt = frame.sliced(8, 8);
        if (salt != QByteArray(8, '\0') && isSound(frame, before))
            return salt.toByteArray();
        before = qFromBigEndian<quint64>(frame.data() + 16);
    }
    return {};
}

/// What the index file beside the log knows about the log. The system keeps it even if the log is damaged.
struct Index {
    explicit Index(const QString& file) {
        const auto bytes = beginningOf(file + "-shm", 100);
        const auto number = [&](qsizetype place) { return qFromUnaligned<quint32>(bytes.data() + place); };
        // The header is stored twice. If the copies differ, a change is incomplete.
        if (bytes.size() < 100 || bytes.first(48) != bytes.sliced(48, 48) || bytes[12] == 0)
            return;
        salt = bytes.sliced(32, 8);
        // Frames that have already been copied to the file can't get lost.
        if (number(16) > number(96))
            frames = number(16);
    }

    QByteArray salt;
    quint32 frames = 0;
};

} // namespace

WriteAheadLog::WriteAheadLog(const QString& file) {
    // Read the index first, because other processes may continue writing.
    const Index index(file);
    const auto log = beginningOf(file + "-wal", std::numeric_limits<qint64>::max());
    if (log.size() < logHeadSize + frameSize) {
        isBroken = index.frames > 0;
        isComplete = !isBroken;
        return;
    }
    auto before = qFromBigEndian<quint64>(log.constData() + 24);
    bool isRead = isHeadSound(log);
    const auto salt = isRead ? log.sliced(16, 8) : saltOfFrames(log);
    if (salt.isEmpty()) {
        isBroken = true;
        isComplete = false;
        return;
    }

    quint32 frames = 0;
    bool hasGap = false;
    std::set<quint32> lost;
    std::map<quint32, QByteArray> uncommitted;
    for (quint32 number = 1; logHeadSize + number * frameSize <= log.size(); ++number) {
        const auto frame = QByteArrayView(log).sliced(logHeadSize + (number - 1) * frameSize, frameSize);
        const bool isWhole = isSound(frame, before);
        before = qFromBigEndian<quint64>(frame.data() + 16);
        isRead = isRead && isWhole;
        // This frame remains from an earlier, longer log, unless more frames of this log follow.
        if (frame.sliced(8, 8) != salt)
            continue;
        hasGap = hasGap || number != frames + 1;
        frames = number;
        uncommitted[qFromBigEndian<quint32>(frame.data())] =
            isWhole ? frame.sliced(frameHeadSize).toByteArray() : QByteArray();
        // Only the last frame of a transaction contains the size of the file.
        if (qFromBigEndian<quint32>(frame.data() + 4) == 0)
            continue;
        isBroken = isBroken || !isRead;
        for (auto& [place, page] : std::exchange(uncommitted, {})) {
            if (page.isEmpty()) {
                lost.insert(place);
                continue;
            }
            lost.erase(place);
            pages[place] = std::move(page);
        }
    }
    const bool isShort = index.salt == salt && frames < index.frames;
    isBroken = isBroken || isShort;
    isComplete = !isShort && !hasGap && lost.empty();
}
