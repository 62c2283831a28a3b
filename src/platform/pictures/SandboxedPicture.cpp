#include "SandboxedPicture.h"

#include "FileMessages.h"
#include "HelperPrograms.h"
#include "Log.h"

#include <QFile>
#include <array>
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

using Reader = SandboxedPicture::Reader;

/// The timeout for an answer. A reader has stricter limits itself, so only one that a malicious file has
/// taken over can exceed this.
constexpr timeval timeout{.tv_sec = 60};
/// The number of idle readers that are kept: one for each thread that reads pictures.
constexpr size_t maxIdle = 3;

void letGo(const Reader& reader) {
    close(reader.connection);
    close(reader.pixels);
}

/// The sandboxed program for one kind of file. It starts a new process for each reader.
class Program {
public:
    static Program& of(SandboxedPicture::Kind kind) {
        // Never deleted, because a thread that hangs may use it until the end.
        static auto* const pictures = new Program(nullptr, maxIdle);
        // Keeps no idle readers, because those of videos use a lot of memory.
        static auto* const videos = new Program("videos", 0);
        return kind == SandboxedPicture::Kind::video ? *videos : *pictures;
    }

    Reader take() {
        const std::lock_guard guard(mutex);
        while (!idle.empty()) {
            const auto reader = idle.back();
            idle.pop_back();
            // An idle reader sends nothing, so this only succeeds if it has ended.
            if (char word = 0; recv(reader.connection, &word, 1, MSG_PEEK | MSG_DONTWAIT) < 0)
                return reader;
            letGo(reader);
        }
        int ends[2] = {-1, -1};
        socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends);
        const Reader reader{ends[0], memfd_create("pixels", MFD_CLOEXEC)};
        setsockopt(reader.connection, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
        const auto order = [&] { return sendWith({ends[1], reader.pixels}, orders, "", 1); };
        if (!order()) {
            start();
            order();
        }
        close(ends[1]);
        return reader;
    }
    void release(const Reader& reader) {
        constexpr PictureRequest none{.what = PictureRequest::none};
        sendWith({}, reader.connection, &none, sizeof none);
        const std::lock_guard guard(mutex);
        logMissingRestrictions();
        if (idle.size() < idleLimit)
            idle.push_back(reader);
        else
            letGo(reader);
    }
    /// Stops the program and its readers.
    void stop() {
        const std::lock_guard guard(mutex);
        end();
    }

private:
    /// The program only sends a message if the system doesn't support all restrictions of the sandbox.
    void logMissingRestrictions() const {
        if (char message = 0; recv(orders, &message, 1, MSG_DONTWAIT) <= 0)
            return;
        [[maybe_unused]] static const bool logged = [] {
            Log("Photos").error(
                "The kernel lacks Landlock or seccomp: pictures are decoded with less protection");
            return true;
        }();
    }

    Program(const char* argument, size_t idleLimit)
        : argument(argument)
        , idleLimit(idleLimit) {}

    void end() {
        for (const auto& reader : std::exchange(idle, {}))
            letGo(reader);
        if (process <= 0)
            return;
        close(std::exchange(orders, -1));
        kill(process, SIGTERM);
        waitpid(std::exchange(process, 0), nullptr, 0);
    }
    void start() {
        end();
        int ends[2] = {-1, -1};
        socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends);
        orders = ends[0];
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDIN_FILENO);
        posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
        posix_spawn_file_actions_adddup2(&actions, STDOUT_FILENO, STDERR_FILENO);
        auto path = QFile::encodeName(helperProgram("vyn-picture"));
        char* const arguments[] = {path.data(), const_cast<char*>(argument), nullptr};
        // Pass on nothing else from the environment. These limits make glibc return the memory of large
        // pictures immediately.
        char language[] = "LC_ALL=C.UTF-8", arenas[] = "MALLOC_ARENA_MAX=2",
             large[] = "MALLOC_MMAP_THRESHOLD_=1048576";
        // GStreamer caches the list of its decoders in these folders.
        auto home = "HOME=" + qgetenv("HOME"), caches = "XDG_CACHE_HOME=" + qgetenv("XDG_CACHE_HOME");
        char* const environment[] = {language, arenas, large, home.data(), caches.data(), nullptr};
        if (posix_spawn(&process, path.constData(), &actions, nullptr, arguments, environment) != 0)
            process = 0;
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
    }

    const char* const argument;
    const size_t idleLimit;
    std::mutex mutex;
    pid_t process = 0;
    int orders = -1;
    std::vector<Reader> idle;
};

/// Checks whether an answer fits its question. A reader that a malicious file has taken over may send
/// anything.
bool answers(const QSize& size, const PictureRequest& question) {
    const auto& room = question.room;
    const bool isNarrow = size.width() <= room.width();
    const bool isLow = size.height() <= room.height();
    return !size.isEmpty() && qint64(size.width()) * size.height() <= maxPicturePixels &&
           (room.isEmpty() || (question.fills ? isNarrow || isLow : isNarrow && isLow));
}

/// Reads the pixels instead of mapping them, because the reader could truncate the shared memory.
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

SandboxedPicture::SandboxedPicture(int file, Kind kind)
    : file(file)
    , kind(kind)
    , reader(Program::of(kind).take()) {}

void SandboxedPicture::prepare() {
    auto& program = Program::of(Kind::picture);
    std::array<Reader, maxIdle> readers;
    for (auto& reader : readers)
        reader = program.take();
    for (const auto& reader : readers)
        program.release(reader);
}

SandboxedPicture::~SandboxedPicture() {
    if (hasFailed)
        letGo(reader);
    else
        Program::of(kind).release(reader);
}

PictureReply SandboxedPicture::request(const PictureRequest& question) {
    PictureReply answer;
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
        Program::of(kind).stop();
    hasFailed = received != sizeof answer;
    return hasFailed ? PictureReply() : answer;
}

QImage SandboxedPicture::read(const PictureRequest& question, PictureReply& answer) {
    answer = request(question);
    if (!answers(answer.size, question))
        return {};
    QImage picture(answer.size, answer.isClear ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
    const bool isWhole = !picture.isNull() && readPixels(reader.pixels, picture);
    // Free the shared memory.
    static_cast<void>(ftruncate(reader.pixels, 0));
    return isWhole ? picture : QImage();
}
