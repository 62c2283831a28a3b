#include "SoundFile.h"

#include "MediaFile.h"
#include "SoundLevels.h"

#include <sys/mman.h>
#include <sys/sendfile.h>
#include <unistd.h>

namespace {

/// Reading is never cancelled. Instead, the whole process ends if it takes too long.
const std::atomic_bool isCancelled = false;

/// A copy of the file in memory, which GStreamer can open itself. The sandbox prevents it from opening the
/// user's files, and it loses the end of some files that are passed to it already open.
class Copy {
public:
    explicit Copy(int file)
        : copy(memfd_create("sound", MFD_CLOEXEC)) {
        while (sendfile(copy, file, nullptr, 1 << 30) > 0) {
        }
    }
    ~Copy() { close(copy); }
    Copy(const Copy&) = delete;

    MediaFile open() const {
        return MediaFile("filesrc location=/proc/self/fd/" + QByteArray::number(copy) +
                             " ! decodebin expose-all-streams=false caps=audio/x-raw ! audioconvert ! "
                             "audio/x-raw,format=F32LE,layout=interleaved ! "
                             "appsink name=end sync=false max-buffers=64",
                         isCancelled);
    }

private:
    const int copy;
};

} // namespace

SoundFile SoundFile::read(int file) {
    const Copy copy(file);
    auto sound = copy.open();
    SoundLevels levels;
    int rate = 0;
    while (auto sample = sound.next()) {
        const SampleContent content(std::move(sample));
        const int channels = content.number("channels");
        rate = content.number("rate");
        if (channels <= 0 || rate <= 0)
            break;
        levels.add(reinterpret_cast<const float*>(content.data()),
                   std::size_t(content.size()) / sizeof(float) / std::size_t(channels),
                   std::size_t(channels));
    }
    if (levels.frames() == 0)
        throw MediaFailure(QStringLiteral("There is no sound in it."));
    QImage greys(SoundLevels::count, 1, QImage::Format_Grayscale8);
    std::ranges::transform(levels.levels(), greys.bits(), [](double level) { return uchar(level * 255); });
    return {greys, int(double(levels.frames()) / rate * 1000)};
}

SoundFile SoundFile::readStart(int file) {
    const Copy copy(file);
    auto sound = copy.open();
    sound.first();
    return {QImage(1, 1, QImage::Format_Grayscale8), int(sound.duration() * 1000)};
}
