#include "PictureReader.h"

#include "ConfinedPicture.h"
#include "PictureEnd.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

constexpr qint64 largestFile = 128 << 20;

} // namespace

PictureReader::PictureReader(const QString& path) {
    // Without waiting: a pipe that nobody writes to would never open.
    open(::open(QFile::encodeName(path).constData(), O_RDONLY | O_NONBLOCK | O_CLOEXEC));
}

PictureReader::PictureReader(const QByteArray& content) {
    const int memory = memfd_create("picture", MFD_CLOEXEC);
    if (write(memory, content.constData(), size_t(content.size())) == content.size())
        open(memory);
    else
        close(memory);
}

PictureReader::~PictureReader() = default;

void PictureReader::open(int handle) {
    struct stat status;
    // The other program moves the place in the file, too: nothing may be kept of it here.
    if (::fstat(handle, &status) != 0 || !S_ISREG(status.st_mode) || status.st_size > largestFile ||
        !file.open(handle, QIODevice::ReadOnly | QIODevice::Unbuffered, QFile::AutoCloseHandle)) {
        close(handle);
        return;
    }
    file.seek(0);
    kind = pictureFormat(file.read(16));
}

ConfinedPicture& PictureReader::decoder() const {
    if (!opened)
        opened = std::make_unique<ConfinedPicture>(file.handle());
    return *opened;
}

QByteArray PictureReader::content() const {
    file.seek(0);
    return file.readAll();
}

QSize PictureReader::size() const {
    return kind ? decoder().ask({.what = PictureQuestion::size}).size : QSize();
}

int PictureReader::count() const {
    if (!kind || kind == PictureFormat::jpeg)
        return kind ? 1 : 0;
    return decoder().ask({.what = PictureQuestion::count}).number;
}

QImage PictureReader::read(const QSize& room, Qt::AspectRatioMode mode) const {
    const bool fills = mode == Qt::KeepAspectRatioByExpanding;
    return kind ? decoder().read({PictureQuestion::picture, room, fills}) : QImage();
}

PictureReader::Frame PictureReader::next(const QSize& room) const {
    int duration = 0;
    auto picture = kind ? decoder().read({PictureQuestion::nextFrame, room, true}, &duration) : QImage();
    return {std::move(picture), std::chrono::milliseconds(duration)};
}

bool PictureReader::isWhole() const {
    return kind && hasPictureEnd(content());
}
