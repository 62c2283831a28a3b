#include "Confinement.h"
#include "MovingPicture.h"
#include "PictureDecoder.h"
#include "PictureMessages.h"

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

// Decodes pictures for the messenger and the local service, which speak to it through `ConfinedPicture`. For
// each that they read at the same time there is a process, and one that ends takes no other picture with it.

namespace {

/// In seconds, for each answer.
constexpr unsigned patience = 20;
constexpr qint64 mostPixels = 75'000'000;
/// From this many pixels on, one picture after the other is read.
constexpr qint64 manyPixels = 16'000'000;

/// A picture gets memory for what its file says of the size.
void limitMemory(qint64 pixels) {
    // Libraries, and their threads with a stack of 8 MB each.
    static const qint64 least = (64 + 16 * QThread::idealThreadCount()) << 20;
    // There are several of the picture while it gets its size and colours, some with eight bytes a pixel.
    const auto bytesFor = [](qint64 pixels) { return rlim_t(least + 24 * pixels); };
    const rlimit limit{bytesFor(qBound(0LL, pixels, mostPixels)), bytesFor(mostPixels)};
    setrlimit(RLIMIT_DATA, &limit);
}

class OpenPicture {
public:
    explicit OpenPicture(std::unique_ptr<QIODevice> file)
        : decoder(std::move(file))
        , size(decoder.size()) {}

    qint64 pixels() const { return qint64(size.width()) * size.height(); }

    PictureAnswer answer(const PictureQuestion& question, QImage& picture) {
        PictureAnswer answer{.size = size};
        if (question.what == PictureQuestion::size)
            return answer;
        if (question.what == PictureQuestion::count) {
            answer.number = decoder.count();
            return answer;
        }
        if (question.what == PictureQuestion::picture) {
            picture = decoder.read(question.room,
                                   question.fills ? Qt::KeepAspectRatioByExpanding : Qt::KeepAspectRatio);
        } else {
            if (!moving)
                moving = MovingPicture::open(decoder);
            auto frame = moving ? moving->next(question.room) : MovingPicture::Frame();
            picture = std::move(frame.picture);
            answer.number = frame.milliseconds;
        }
        answer.size = picture.size();
        answer.isClear = picture.hasAlphaChannel();
        picture.convertTo(answer.isClear ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
        return answer;
    }

private:
    const PictureDecoder decoder;
    const QSize size;
    std::unique_ptr<MovingPicture> moving;
};

/// Until nobody needs this process any more. Of all processes only one has the `turn`.
void serve(int connection, int pixels, int turn) {
    std::optional<OpenPicture> open;
    PictureQuestion question;
    for (int handle = -1; receiveWith({&handle, 1}, connection, &question, sizeof question);) {
        alarm(patience);
        if (handle >= 0) {
            open.reset();
            limitMemory(0);
            auto file = std::make_unique<QFile>();
            file->open(handle, QIODevice::ReadOnly, QFile::AutoCloseHandle);
            open.emplace(std::move(file));
            limitMemory(open->pixels());
        }
        if (open->pixels() > manyPixels) {
            alarm(0);
            static_cast<void>(lockf(turn, F_LOCK, 0));
            alarm(patience);
        }
        QImage picture;
        const auto answer = open->answer(question, picture);
        static_cast<void>(pwrite(pixels, picture.constBits(), size_t(picture.sizeInBytes()), 0));
        picture = {};
        static_cast<void>(lockf(turn, F_ULOCK, 0));
        alarm(0);
        sendWith({}, connection, &answer, sizeof answer);
    }
}

} // namespace

int main(int count, char** arguments) {
    closeInherited();
    const QCoreApplication application(count, arguments);
    if (!leaveRoot())
        return 1;
    // Where the system can't do it, the limits have to do: without pictures there would be no messenger.
    static_cast<void>(confine(Network::none));
    // The processes can't look into each other.
    prctl(PR_SET_DUMPABLE, 0);
    signal(SIGCHLD, SIG_IGN);
    const int turn = memfd_create("turn", MFD_CLOEXEC);
    // Looks for Qt's decoders and loads that of photos: all processes have them then.
    QBuffer nothing;
    QImageReader(&nothing, "jpeg").canRead();
    int files[2];
    for (char order = 0; receiveWith(files, STDIN_FILENO, &order, 1);) {
        if (fork() == 0) {
            close(STDIN_FILENO);
            // In these threads Qt starts no further ones: several pictures at a time are work enough.
            auto* const threads = QThreadPool::globalInstance();
            threads->start([&] {
                serve(files[0], files[1], turn);
                _exit(0);
            });
            threads->waitForDone();
        }
        close(files[0]);
        close(files[1]);
    }
}
