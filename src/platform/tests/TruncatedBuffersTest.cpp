#include "TruncatedBuffers.h"

#include <QTemporaryFile>
#include <algorithm>
#include <csignal>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <unistd.h>

namespace {

constexpr size_t size = 3 * 4096;

/// Returns memory that is mapped from a file which has been truncated since.
volatile char* lost(int file) {
    EXPECT_EQ(ftruncate(file, size), 0);
    auto* const memory = static_cast<char*>(mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED, file, 0));
    std::fill_n(memory, size, 'a');
    EXPECT_EQ(ftruncate(file, 0), 0);
    return memory;
}

} // namespace

TEST(TruncatedBuffers, IsReplacedByEmptyMemory) {
    surviveTruncatedBuffers();
    const auto* const memory = lost(memfd_create("picture", 0));
    EXPECT_EQ(memory[size - 1], 0);
    EXPECT_EQ(memory[0], 0);
}

TEST(TruncatedBuffers, IsAlsoReplacedIfALibraryHasItsOwnHandler) {
    surviveTruncatedBuffers();
    static struct sigaction ours;
    struct sigaction theirs = {};
    theirs.sa_handler = [](int signal) {
        sigaction(signal, &ours, nullptr);
        raise(signal);
    };
    sigaction(SIGBUS, &theirs, &ours);
    EXPECT_EQ(lost(memfd_create("picture", 0))[0], 0);
}

TEST(TruncatedBuffers, EndsTheProgramIfTheFileIsOnADisk) {
    surviveTruncatedBuffers();
    QTemporaryFile file;
    ASSERT_TRUE(file.open());
    const auto* const memory = lost(file.handle());
    EXPECT_DEATH(std::exit(memory[0]), "");
    EXPECT_DEATH(kill(getpid(), SIGBUS), "");
}
