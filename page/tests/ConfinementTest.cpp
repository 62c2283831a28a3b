#include "Confinement.h"

#include <QTemporaryDir>
#include <cstdio>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/shm.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/un.h>
#include <unistd.h>

namespace {

/// Says what code that has taken over a confined program can do.
[[noreturn]] void attack(const char* letter, Network network) {
    const int inherited = dup(STDOUT_FILENO);
    closeInherited();
    if (!confine(network))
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
        {"ring", syscall(SYS_io_uring_setup, 1, nullptr) >= 0 || errno != EACCES},
        {"memory", shmget(IPC_PRIVATE, 4096, 0600) >= 0},
        {"web", socket(AF_INET, SOCK_STREAM, 0) >= 0},
        {"system", open("/etc/passwd", O_RDONLY) >= 0},
    };
    for (const auto& [name, worked] : attempts)
        if (worked)
            std::fprintf(stderr, "%s ", name);
    _exit(0);
}

} // namespace

TEST(Confinement, LeavesNothingOfThePersons) {
    const QTemporaryDir home;
    const auto letter = home.filePath("letter").toStdString();
    close(open(letter.c_str(), O_CREAT | O_WRONLY, 0600));
    EXPECT_EXIT(attack(letter.c_str(), Network::web), testing::ExitedWithCode(0), "^web system $");
    EXPECT_EXIT(attack(letter.c_str(), Network::none), testing::ExitedWithCode(0), "^system $");
}
