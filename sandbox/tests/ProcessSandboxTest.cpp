#include "ProcessSandbox.h"

#include "FileMessages.h"

#include <QTcpServer>
#include <QTemporaryDir>
#include <cstdio>
#include <fcntl.h>
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sched.h>
#include <sys/inotify.h>
#include <sys/resource.h>
#include <sys/shm.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/un.h>
#include <thread>
#include <unistd.h>

namespace {

bool canConnect(quint16 port) {
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {.s_addr = htonl(INADDR_LOOPBACK)}};
    return connect(socket(AF_INET, SOCK_STREAM, 0), reinterpret_cast<const sockaddr*>(&address),
                   sizeof address) == 0;
}

/// Tries what malicious code could do in a confined program, and prints the attempts that succeed.
[[noreturn]] void attack(const char* letter, quint16 service, const char* own = "", int messenger = -1) {
    const int inherited = dup(STDOUT_FILENO);
    const pid_t other = getppid();
    const auto weight = "/proc/" + std::to_string(other) + "/oom_score_adj";
    int pair[2];
    rlimit limit;
    const sched_param rank{};
    closeInheritedDescriptors(std::max(messenger, STDERR_FILENO));
    if (!enterSandbox(own, messenger))
        _exit(1);
    const std::pair<const char*, bool> attempts[] = {
        {"inherited", fcntl(inherited, F_GETFD) >= 0},
        {"read", open(letter, O_RDONLY) >= 0},
        {"write", open(letter, O_WRONLY) >= 0},
        {"empty", truncate(letter, 0) == 0},
        {"chmod", chmod(letter, 0777) == 0},
        {"chmod anew", syscall(452, AT_FDCWD, letter, 0777, 0) == 0},
        {"backdate", utimensat(AT_FDCWD, letter, nullptr, 0) == 0},
        {"delete", unlink(letter) == 0},
        {"bus", socket(AF_UNIX, SOCK_STREAM, 0) >= 0},
        // The kernel ignores the upper 32 bits.
        {"hidden bus", syscall(SYS_socket, 1L << 32 | AF_UNIX, SOCK_STREAM, 0) >= 0},
        {"datagrams", socketpair(AF_UNIX, SOCK_DGRAM, 0, pair) == 0},
        {"raw datagrams", socketpair(AF_UNIX, SOCK_RAW, 0, pair) == 0},
        {"signal", kill(other, SIGURG) == 0},
        {"thread signal", syscall(SYS_tgkill, other, other, SIGURG) == 0},
        {"queued signal", sigqueue(other, SIGURG, {}) == 0},
        {"signal as news", fcntl(STDERR_FILENO, F_SETOWN, other) == 0},
        {"limit", prlimit(other, RLIMIT_CPU, nullptr, &limit) == 0},
        {"priority", setpriority(PRIO_PROCESS, id_t(other), 1) == 0},
        {"priority of all", setpriority(PRIO_PGRP, 0, 1) == 0},
        {"idle", sched_setscheduler(other, SCHED_IDLE, &rank) == 0},
        {"first to end without memory", write(open(weight.c_str(), O_WRONLY), "1", 1) == 1},
        {"news of a folder", inotify_add_watch(inotify_init(), "/tmp", IN_CREATE) >= 0},
        {"ring", syscall(SYS_io_uring_setup, 1, nullptr) >= 0 || errno != EACCES},
        {"memory", shmget(IPC_PRIVATE, 4096, 0600) >= 0},
        {"secret memory", syscall(SYS_memfd_secret, 0) >= 0 || errno != EACCES},
        {"service", canConnect(service)},
        {"proxy", canConnect(proxyPort)},
        {"system", open("/etc/passwd", O_RDONLY) >= 0},
        {"own", openat(open(own, O_PATH), "new", O_CREAT | O_WRONLY, 0600) >= 0},
        {"pair", socketpair(AF_UNIX, SOCK_SEQPACKET, 0, pair) == 0},
    };
    for (const auto& [name, worked] : attempts)
        if (worked)
            std::fprintf(stderr, "%s ", name);
    _exit(0);
}

} // namespace

TEST(ProcessSandbox, PreventsAccessToTheUsersFilesAndPrograms) {
    const QTemporaryDir home, own("/dev/shm/own-XXXXXX");
    const auto folder = own.path().toStdString();
    QTcpServer service;
    ASSERT_TRUE(service.listen(QHostAddress::LocalHost));
    // The second file is in /dev/shm, where programs share memory.
    for (const auto& letter : {home.filePath("letter").toStdString(), folder + "-other"}) {
        close(open(letter.c_str(), O_CREAT | O_WRONLY, 0600));
        const auto tries = [&](auto... more) { attack(letter.c_str(), service.serverPort(), more...); };
        EXPECT_EXIT(tries(), testing::ExitedWithCode(0), "^system pair $");

        int ends[2], port[1];
        ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends), 0);
        EXPECT_EXIT(tries(folder.c_str(), ends[1]), testing::ExitedWithCode(0), "^proxy system own pair $");
        char word = 0;
        ASSERT_TRUE(receiveWith(port, ends[0], &word, 1));
        EXPECT_GE(accept(port[0], nullptr, nullptr), 0) << "The messenger has to get the connection.";

        const auto triesWithoutNamespaces = [&] {
            // The kernel refuses user namespaces to programs with several threads.
            std::thread([] { pause(); }).detach();
            tries(folder.c_str(), ends[1]);
        };
        EXPECT_EXIT(triesWithoutNamespaces(), testing::ExitedWithCode(0),
                    testing::Not(testing::ContainsRegex("service|proxy")));
        EXPECT_EQ(unlink(letter.c_str()), 0);
    }
}
