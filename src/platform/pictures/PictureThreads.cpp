#include "PictureThreads.h"

#include <QCoreApplication>
#include <cstdlib>
#include <unistd.h>

namespace {

/// Ends the process without destroying static objects, because a thread that hangs may still use them.
void exitWithoutCleanup(int result, void*) {
    if (!pictureThreads().waitForDone(0))
        _exit(result);
}

} // namespace

QThreadPool& pictureThreads() {
    // Never deleted, because that would wait for a thread that hangs.
    static auto* const threads = [] {
        auto* const threads = new QThreadPool;
        threads->setMaxThreadCount(3);
        qAddPostRoutine([] {
            pictureThreads().clear();
            if (!pictureThreads().waitForDone(500))
                on_exit(exitWithoutCleanup, nullptr); // exit handlers run in reverse order
        });
        return threads;
    }();
    return *threads;
}
