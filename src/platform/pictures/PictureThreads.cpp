#include "PictureThreads.h"

#include <QCoreApplication>

QThreadPool& pictureThreads() {
    // Never deleted, since that would wait for a thread that hangs.
    static auto* const threads = [] {
        auto* const threads = new QThreadPool;
        threads->setMaxThreadCount(3);
        qAddPostRoutine([] {
            pictureThreads().clear();
            pictureThreads().waitForDone(500);
        });
        return threads;
    }();
    return *threads;
}
