#pragma once

#include "Worker.h"

#include <QImage>

/// Threads that only read pictures. If one hangs, for example on a disconnected drive, neither other work nor
/// the end of the program waits for it.
QThreadPool& pictureThreads();

/// Runs work on one of these threads. Doesn't start it if the task has been cancelled in the meantime.
template <class Work>
auto onPictureThread(Work work) -> Task<std::invoke_result_t<Work>> {
    const auto waiter = std::make_shared<std::monostate>();
    co_return co_await Worker::runIn(pictureThreads(),
                                     [waiting = std::weak_ptr(waiter), work = std::move(work)]() mutable {
                                         if (waiting.expired())
                                             throw Interrupted();
                                         return work();
                                     });
}

/// A picture in a cache. Its memory is freed on another thread, because that can take most of a frame's time.
class CachedPicture {
public:
    explicit CachedPicture(QImage picture)
        : picture(std::move(picture)) {}
    CachedPicture(const CachedPicture&) = delete;
    CachedPicture& operator=(const CachedPicture&) = delete;
    ~CachedPicture() {
        pictureThreads().start([picture = std::move(picture)] {});
    }

    const QImage& shown() const { return picture; }

private:
    QImage picture;
};
