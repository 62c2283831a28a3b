#include "ConfinedPicture.h"

#include <QCoreApplication>
#include <QFile>
#include <csignal>
#include <fcntl.h>
#include <mutex>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace {

using Reader = ConfinedPicture::Reader;

/// A reader that is still itself gives up long before.
constexpr timeval patience{.tv_sec = 60};
constexpr qint64 mostPixels = 75'000'000;
/// Readers that wait for the next picture: as many as there are threads for pictures.
constexpr size_t mostIdle = 3;

void end(const Reader& reader) {
    close(reader.connection);
    close(reader.pixels);
}

/// What all readers come from.
class Program {
public:
    static Program& shared() {
        static auto* const program = new Program; // a thread that hangs outlives everything else
        return *program;
    }

    Reader take() {
        const std::lock_guard guard(mutex);
        while (!idle.empty()) {
            const auto reader = idle.back();
            idle.pop_back();
            // It says nothing by itself, except that it has gone.
            if (char word = 0; recv(reader.connection, &word, 1, MSG_PEEK | MSG_DONTWAIT) < 0)
                return reader;
            end(reader);
        }
        int ends[2] = {-1, -1};
        socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends);
        const Reader reader{ends[0], memfd_create("pixels", MFD_CLOEXEC)};
        setsockopt(reader.connection, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        const auto order = [&] { return sendWith({ends[1], reader.pixels}, orders, "", 1); };
        if (!order()) {
            start();
            order();
        }
        close(ends[1]);
        return reader;
    }
    void giveBack(const Reader& reader) {
        const std::lock_guard guard(mutex);
        if (idle.size() < mostIdle)
            idle.push_back(reader);
        else
            end(reader);
    }
    /// With all readers.
    void stop() {
        const std::lock_guard guard(mutex);
        if (process > 0)
            kill(process, SIGTERM);
    }

private:
    void start() {
        if (process > 0) {
            close(orders);
            kill(process, SIGTERM);
            waitpid(process, nullptr, 0);
        }
        int ends[2] = {-1, -1};
        socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends);
        orders = ends[0];
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDIN_FILENO);
        posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
        posix_spawn_file_actions_adddup2(&actions, STDOUT_FILENO, STDERR_FILENO);
        auto path = QFile::encodeName(QCoreApplication::applicationDirPath() + "/vyn-picture");
        char* const arguments[] = {path.data(), nullptr};
        // Nothing else of the environment is its business. The memory of a large picture goes back at once.
        char language[] = "LC_ALL=C.UTF-8", arenas[] = "MALLOC_ARENA_MAX=2",
             large[] = "MALLOC_MMAP_THRESHOLD_=1048576";
        char* const environment[] = {language, arenas, large, nullptr};
        if (posix_spawn(&process, path.constData(), &actions, nullptr, arguments, environment) != 0)
            process = 0;
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
    }

    std::mutex mutex;
    pid_t process = 0;
    int orders = -1;
    std::vector<Reader> idle;
};

/// What the reader says needn't be true.
bool answers(const QSize& size, const PictureQuestion& question) {
    const auto& room = question.room;
    const bool isNarrow = size.width() <= room.width();
    const bool isLow = size.height() <= room.height();
    return !size.isEmpty() && qint64(size.width()) * size.height() <= mostPixels &&
           (room.isEmpty() || (question.fills ? isNarrow || isLow : isNarrow && isLow));
}

/// Read, never mapped: the other side can take the memory away.
bool readPixels(int file, QImage& picture) {
    auto* place = picture.bits();
    for (auto left = picture.sizeInBytes(); left > 0;) {
        const auto read = pread(file, place, size_t(left), picture.sizeInBytes() - left);
        if (read <= 0)
            return false;
        place += read;
        left -= read;
    }
    return true;
}

} // namespace

ConfinedPicture::ConfinedPicture(int file)
    : file(file)
    , reader(Program::shared().take()) {}

ConfinedPicture::~ConfinedPicture() {
    if (hasFailed)
        end(reader);
    else
        Program::shared().giveBack(reader);
}

PictureAnswer ConfinedPicture::ask(const PictureQuestion& question) {
    PictureAnswer answer;
    if (hasFailed)
        return answer;
    const int opened = std::exchange(file, -1);
    const bool asked = opened < 0 ? sendWith({}, reader.connection, &question, sizeof question)
                                  : sendWith({opened}, reader.connection, &question, sizeof question);
    ssize_t received = 0;
    do
        received = asked ? recv(reader.connection, &answer, sizeof answer, 0) : 0;
    while (received < 0 && errno == EINTR);
    if (received < 0 && errno == EAGAIN)
        Program::shared().stop();
    hasFailed = received != sizeof answer;
    return hasFailed ? PictureAnswer() : answer;
}

QImage ConfinedPicture::read(const PictureQuestion& question, int* number) {
    const auto answer = ask(question);
    if (!answers(answer.size, question))
        return {};
    QImage picture(answer.size, answer.isClear ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
    const bool isWhole = !picture.isNull() && readPixels(reader.pixels, picture);
    // Empty, it holds no memory.
    static_cast<void>(ftruncate(reader.pixels, 0));
    if (number)
        *number = answer.number;
    return isWhole ? picture : QImage();
}
