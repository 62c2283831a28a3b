#include "TruncatedBuffers.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <csignal>
#include <cstdint>
#include <fcntl.h>
#include <string_view>
#include <sys/mman.h>
#include <unistd.h>

namespace {

struct sigaction before;

struct Mapping {
    uintptr_t start = 0;
    uintptr_t end = 0;
    /// Whether this is shared memory. Files on a disk aren't replaced, because their changes would get lost
    /// silently.
    bool isShared = false;
};

/// Parses a line such as "7f12a000-7f12b000 rw-s 00000000 00:01 1052 /memfd:wayland-shm (deleted)".
Mapping readMapping(std::string_view line) {
    Mapping found;
    const auto* const end = line.data() + line.size();
    const auto first = std::from_chars(line.data(), end, found.start, 16);
    if (first.ptr < end)
        std::from_chars(first.ptr + 1, end, found.end, 16);
    const auto path = line.substr(std::min(line.find('/'), line.size()));
    found.isShared = path.starts_with("/memfd:") || path.starts_with("/dev/shm/");
    return found;
}

/// Only uses functions that are allowed in a signal handler, which must not allocate memory or take locks.
Mapping mappingAt(uintptr_t address) {
    const int file = open("/proc/self/maps", O_RDONLY | O_CLOEXEC);
    Mapping found;
    char text[8192];
    size_t size = 0;
    for (ssize_t more = 0; (more = read(file, text + size, sizeof(text) - size)) > 0;) {
        std::string_view rest(text, size += size_t(more));
        for (auto line = rest.find('\n'); line != rest.npos; line = rest.find('\n')) {
            const auto mapping = readMapping(rest.substr(0, line));
            if (mapping.start <= address && address < mapping.end)
                found = mapping;
            rest.remove_prefix(line + 1);
        }
        size = rest.size();
        std::ranges::copy(rest, text);
    }
    close(file);
    return found;
}

void replaceMemory(int signal, siginfo_t* fault, void*) {
    const int error = errno;
    const bool isSent = fault->si_code <= 0;
    // Libraries with their own handler raise the signal again if the fault isn't theirs. Ignore that, because
    // the fault itself repeats immediately.
    if (fault->si_code == SI_TKILL && fault->si_pid == getpid())
        return;
    const auto memory = isSent ? Mapping() : mappingAt(uintptr_t(fault->si_addr));
    const auto length = memory.end - memory.start;
    if (!memory.isShared || mmap(reinterpret_cast<void*>(memory.start), length, PROT_READ | PROT_WRITE,
                                 MAP_PRIVATE | MAP_ANONYMOUS | MAP_FIXED, -1, 0) == MAP_FAILED) {
        sigaction(signal, &before, nullptr);
        if (isSent)
            raise(signal);
    }
    errno = error;
}

} // namespace

void surviveTruncatedBuffers() {
    [[maybe_unused]] static const bool installed = [] {
        struct sigaction action = {};
        action.sa_sigaction = replaceMemory;
        action.sa_flags = SA_SIGINFO | SA_ONSTACK;
        return sigaction(SIGBUS, &action, &before) == 0;
    }();
}
