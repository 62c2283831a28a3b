#include "SpareMemory.h"

#include <QThreadPool>
#include <malloc.h>
#include <mutex>

void SpareMemory::limit() {
    // By default, each thread has its own arena, and keeps the memory that it only needed at the start.
    mallopt(M_ARENA_MAX, 2);
    // Without a fixed threshold, glibc raises it to the size of the largest freed picture, up to 32 MB.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
}

void SpareMemory::release() {
    QThreadPool::globalInstance()->start([] {
        // Only one call at a time: the first one initializes glibc's allocator if the program uses another
        // one, for example in tests with sanitizers.
        static std::mutex trimming;
        const std::lock_guard lock(trimming);
        malloc_trim(0);
    });
}
