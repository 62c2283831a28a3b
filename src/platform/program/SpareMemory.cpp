#include "SpareMemory.h"

#include <QThreadPool>
#include <malloc.h>
#include <mutex>

void SpareMemory::limit() {
    // By default each thread keeps memory of its own, also of what it needed only for the start.
    mallopt(M_ARENA_MAX, 2);
    // By itself the allocator raises this to the size of the largest picture that has gone, up to 32 MB.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
}

void SpareMemory::release() {
    QThreadPool::globalInstance()->start([] {
        // One after the other: the first call prepares the system's allocator, where the program has another
        // one.
        static std::mutex trimming;
        const std::lock_guard lock(trimming);
        malloc_trim(0);
    });
}
