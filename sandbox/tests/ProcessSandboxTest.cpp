#include "ProcessSandbox.h"

#include <QTemporaryDir>
#include <cstdio>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sched.h>
#include <sys/inotify.h>
#include <sys/resource.h>
#include <sys/shm.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/un.h>
#include <unistd.h>

namespace {

/// Tries what malicious code could do in a confined program, and prints the attempts that succeed.
[[noreturn]] void attack(const char* letter, const char* own, Network network) {
    const int inherited = dup(STDOUT_FILENO);
    const pid_t other = getppid();
    const auto weight = "/proc/" + std::to_string(other) + "/oom_score_adj";
    int pair[2];
    rlimit limit;
    const sched_param rank{};
    closeInheritedDescriptors();
    if (!enterSandbox(network, own))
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
        {"web", socket(AF_INET, SOCK_STREAM, 0) >= 0},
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
    // The second file is in /dev/shm, where programs share memory.
    for (const auto& letter : {home.filePath("letter").toStdString(), own.path().toStdString() + "-other"}) {
        close(open(letter.c_str(), O_CREAT | O_WRONLY, 0600));
        const auto folder = own.path().toStdString();
        EXPECT_EXIT(attack(letter.c_str(), folder.c_str(), Network::web), testing::ExitedWithCode(0),
                    "^web system own pair $");
        EXPECT_EXIT(attack(letter.c_str(), "", Network::none), testing::ExitedWithCode(0), "^system pair $");
        EXPECT_EQ(unlink(letter.c_str()), 0);
    }
}
