#include "FileMessages.h"
#include "MovingPicture.h"
#include "PictureDecoder.h"
#include "PictureMessages.h"
#include "ProcessSandbox.h"
#include "SoundFile.h"
#include "VideoStill.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QFile>
#include <QImageReader>
#include <QThreadPool>
#include <csignal>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <unistd.h>

// Decodes pictures for the messenger and the local service, which use it through `SandboxedPicture`. With the
// argument "videos", it reads the first pictures of videos and the loudness of recordings instead. Files that
// are read at the same time have separate processes, so a crash only affects one of them.

namespace {

/// The timeout for each answer, in seconds.
constexpr unsigned timeout = 20;
/// In pixels. Larger pictures are decoded one at a time.
constexpr qint64 manyPixels = 16'000'000;
/// Large enough for 8K videos, which cameras can record.
constexpr qint64 maxPixelsOfVideos = 36'000'000;

/// Limits the memory by the size that the file claims to have.
void limitMemory(qint64 pixels) {
    // For libraries, the file itself, and threads with a stack of 8 MB each. Videos need some threads even on
    // the smallest computer.
    static const qint64 minimum = (192 + 16 * QThread::idealThreadCount()) << 20;
    // Scaling and converting a picture needs several copies of it, some with 8 bytes per pixel.
    const auto bytesFor = [](qint64 pixels) { return rlim_t(minimum + 24 * pixels); };
    const rlimit limit{bytesFor(qBound(0LL, pixels, maxPicturePixels)), bytesFor(maxPicturePixels)};
    setrlimit(RLIMIT_DATA, &limit);
}

/// Reads pictures, one file at a time.
class Pictures {
public:
    /// `decodingLock` is a file that all processes share. Only the process that has locked it decodes a large
    /// picture.
    explicit Pictures(int decodingLock)
        : decodingLock(decodingLock) {}

    void open(std::unique_ptr<QIODevice> file) {
        close();
        limitMemory(0);
        decoder.emplace(std::move(file));
        size = decoder->size();
        limitMemory(pixels());
    }
    void close() {
        moving.reset();
        decoder.reset();
    }

    QImage answer(const PictureRequest& question, PictureReply& answer) {
        answer.size = answer.whole = size;
        if (question.what == PictureRequest::size)
            return {};
        if (question.what == PictureRequest::count) {
            answer.number = decoder->count();
            return {};
        }
        if (pixels() > manyPixels)
            wait();
        if (question.what == PictureRequest::picture)
            return decoder->read(question.room,
                                 question.fills ? Qt::KeepAspectRatioByExpanding : Qt::KeepAspectRatio);
        if (!moving)
            moving = MovingPicture::open(*decoder);
        auto frame = moving ? moving->next(question.room) : MovingPicture::Frame();
        answer.number = frame.milliseconds;
        return std::move(frame.picture);
    }

    void end() const { static_cast<void>(lockf(decodingLock, F_ULOCK, 0)); }

private:
    qint64 pixels() const { return qint64(size.width()) * size.height(); }
    void wait() const {
        alarm(0);
        static_cast<void>(lockf(decodingLock, F_LOCK, 0));
        alarm(timeout);
    }

    const int decodingLock;
    std::optional<PictureDecoder> decoder;
    QSize size;
    std::unique_ptr<MovingPicture> moving;
};

/// Reads the first pictures of videos, and the loudness of recordings.
class Media {
public:
    void open(std::unique_ptr<QFile> opened) { file = std::move(opened); }
    void close() { file.reset(); }

    QImage answer(const PictureRequest& question, PictureReply& answer) {
        try {
            if (question.what != PictureRequest::still) {
                // Decoding sound needs no more memory than this, even if the file contains large pictures.
                limitMemory(0);
                auto sound = question.what == PictureRequest::sound ? SoundFile::read(file->handle())
                                                                    : SoundFile::readStart(file->handle());
                answer.number = sound.duration;
                return std::move(sound.levels);
            }
            // The callback is also called for the video's sound, with 0 pixels.
            qint64 maximum = 0;
            auto still = VideoStill::read(file->handle(), question.room, [&](qint64 pixels) {
                maximum = std::max(maximum, pixels);
                limitMemory(maximum);
                return maximum <= maxPixelsOfVideos;
            });
            answer.number = still.duration;
            return std::move(still.picture);
        } catch (const std::exception&) {
            return {};
        }
    }

    void end() const {}

private:
    std::unique_ptr<QFile> file;
};

/// Answers questions until the connection is closed.
template <class Content>
void serve(int connection, int pixels, Content content) {
    PictureRequest question;
    for (int handle = -1; receiveWith({&handle, 1}, connection, &question, sizeof question);) {
        if (question.what == PictureRequest::none) {
            content.close();
            continue;
        }
        alarm(timeout);
        if (handle >= 0) {
            auto file = std::make_unique<QFile>();
            file->open(handle, QIODevice::ReadOnly, QFile::AutoCloseHandle);
            content.open(std::move(file));
        }
        PictureReply answer;
        if (auto picture = content.answer(question, answer); !picture.isNull()) {
            answer.size = picture.size();
            answer.isClear = picture.hasAlphaChannel();
            picture.convertTo(answer.isClear ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
            static_cast<void>(pwrite(pixels, picture.constBits(), size_t(picture.sizeInBytes()), 0));
        }
        content.end();
        alarm(0);
        sendWith({}, connection, &answer, sizeof answer);
    }
}

/// Finds Qt's image plugins and loads the one for JPEG before forking, so that all processes have them.
void prepareDecoders() {
    QBuffer nothing;
    QImageReader(&nothing, "jpeg").canRead();
}

/// Makes the kernel end these processes first if the computer runs out of memory.
void endFirstWithoutMemory() {
    QFile order("/proc/self/oom_score_adj");
    if (order.open(QIODevice::WriteOnly | QIODevice::Unbuffered))
        order.write("1000");
}

} // namespace

int main(int count, char** arguments) try {
    closeInheritedDescriptors();
    const QCoreApplication application(count, arguments);
    const bool isForVideos = application.arguments().value(1) == "videos";
    endFirstWithoutMemory();
    if (isForVideos)
        VideoStill::prepare();
    if (!dropRootPrivileges())
        return 1;
    // Continue even if the system only supports some of the restrictions, because the messenger can't do
    // without pictures. The memory limits apply in any case. `SandboxedPicture` logs this message.
    if (!enterSandbox())
        sendWith({}, STDIN_FILENO, "", 1);
    // Prevents the processes from reading each other's memory.
    prctl(PR_SET_DUMPABLE, 0);
    signal(SIGCHLD, SIG_IGN);
    const int decodingLock = memfd_create("turn", MFD_CLOEXEC);
    if (!isForVideos)
        prepareDecoders();
    int files[2];
    for (char order = 0; receiveWith(files, STDIN_FILENO, &order, 1);) {
        if (fork() == 0) {
            close(STDIN_FILENO);
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            // Run in a thread of Qt's pool, because Qt doesn't start further threads there. Several pictures
            // at a time already use all cores.
            auto* const threads = QThreadPool::globalInstance();
            threads->start([&] {
                if (isForVideos)
                    serve(files[0], files[1], Media());
                else
                    serve(files[0], files[1], Pictures(decodingLock));
                _exit(0);
            });
            threads->waitForDone();
        }
        close(files[0]);
        close(files[1]);
    }
} catch (const std::exception&) {
    return 1;
}
