#include "PictureThreads.h"

#include <QCoreApplication>
#include <cstdlib>
#include <unistd.h>

namespace {

/// What the program holds to its end, a thread that hangs may still use.
void leaveWhole(int result, void*) {
    if (!pictureThreads().waitForDone(0))
        _exit(result);
}

} // namespace

QThreadPool& pictureThreads() {
    // Never deleted, since that would wait for a thread that hangs.
    static auto* const threads = [] {
        auto* const threads = new QThreadPool;
        threads->setMaxThreadCount(3);
        qAddPostRoutine([] {
            pictureThreads().clear();
            if (!pictureThreads().waitForDone(500))
                on_exit(leaveWhole, nullptr); // what is registered last comes first
        });
        return threads;
    }();
    return *threads;
}
