#pragma once

#include <csignal>
#include <sys/resource.h>

/// Simulates a full disk: no file can become larger than this, in bytes.
class FullDisk {
public:
    explicit FullDisk(rlim_t size = 100'000) {
        ::signal(SIGXFSZ, SIG_IGN);
        ::getrlimit(RLIMIT_FSIZE, &before);
        const rlimit full{.rlim_cur = size, .rlim_max = before.rlim_max};
        ::setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { ::setrlimit(RLIMIT_FSIZE, &before); }
    FullDisk(const FullDisk&) = delete;

private:
    rlimit before{};
};
