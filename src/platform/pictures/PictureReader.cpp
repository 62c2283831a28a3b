#include "PictureReader.h"

#include "PictureEnd.h"
#include "SandboxedPicture.h"

#include <QCache>
#include <array>
#include <fcntl.h>
#include <mutex>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

constexpr qint64 maxFileSize = 128 << 20;

/// The sizes of pictures that have been read. With these, a photo that is being sent gets its shape in the
/// next frame, without waiting for the decoder.
class KnownSizes {
public:
    static KnownSizes& shared() {
        static auto* const sizes = new KnownSizes; // never deleted: a thread that hangs may still use it
        return *sizes;
    }

    QSize of(const QByteArray& file) {
        const std::lock_guard guard(mutex);
        const auto* const size = sizes.object(file);
        return size ? *size : QSize();
    }
    void keep(const QByteArray& file, const QSize& size) {
        const std::lock_guard guard(mutex);
        if (!size.isEmpty())
            sizes.insert(file, new QSize(size));
    }

private:
    std::mutex mutex;
    QCache<QByteArray, QSize> sizes{200};
};

QByteArray stateOf(const struct stat& file) {
    const std::array<qint64, 5> state{qint64(file.st_dev), qint64(file.st_ino), file.st_size,
                                      file.st_ctim.tv_sec, file.st_ctim.tv_nsec};
    return QByteArray(reinterpret_cast<const char*>(state.data()), sizeof state);
}

} // namespace

PictureReader::PictureReader(const QString& path) {
    // Without `O_NONBLOCK`, opening a pipe that has no writer would block forever.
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
    // Don't buffer, because the decoder also moves the position in the file.
    if (::fstat(handle, &status) != 0 || !S_ISREG(status.st_mode) || status.st_size > maxFileSize ||
        !file.open(handle, QIODevice::ReadOnly | QIODevice::Unbuffered, QFile::AutoCloseHandle)) {
        close(handle);
        return;
    }
    state = stateOf(status);
    file.seek(0);
    kind = pictureFormat(file.read(16));
}

SandboxedPicture& PictureReader::decoder() const {
    if (!opened)
        opened = std::make_unique<SandboxedPicture>(file.handle());
    return *opened;
}

QByteArray PictureReader::content() const {
    file.seek(0);
    return file.readAll();
}

QSize PictureReader::size() const {
    if (!kind)
        return {};
    auto size = KnownSizes::shared().of(state);
    if (size.isEmpty()) {
        size = decoder().request({.what = PictureRequest::size}).size;
        KnownSizes::shared().keep(state, size);
    }
    return size;
}

int PictureReader::count() const {
    if (!kind || kind == PictureFormat::jpeg)
        return kind ? 1 : 0;
    return decoder().request({.what = PictureRequest::count}).number;
}

QImage PictureReader::read(const PictureRequest& question, PictureReply& answer) const {
    if (!kind)
        return {};
    auto picture = decoder().read(question, answer);
    KnownSizes::shared().keep(state, answer.whole);
    return picture;
}

QImage PictureReader::read(const QSize& room, Qt::AspectRatioMode mode) const {
    PictureReply answer;
    return read({PictureRequest::picture, room, mode == Qt::KeepAspectRatioByExpanding}, answer);
}

PictureReader::Frame PictureReader::next(const QSize& room) const {
    PictureReply answer;
    auto picture = read({PictureRequest::nextFrame, room, true}, answer);
    return {std::move(picture), std::chrono::milliseconds(answer.number)};
}

bool PictureReader::isWhole() const {
    // Some cameras omit the end marker, so the decoder has the last word.
    return kind && (hasPictureEnd(content()) || !read({64, 64}).isNull());
}
