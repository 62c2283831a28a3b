#pragma once

#include "Worker.h"

#include <QImage>

/// Threads that only read pictures. One that hangs, on a drive that has gone, keeps neither other work nor
/// the end of the program waiting.
QThreadPool& pictureThreads();

/// Reads a picture away from the main thread. What nobody waits for any longer isn't begun.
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

/// A picture in a cache. Giving back the memory of a large one takes most of a frame's time: another thread
/// does it.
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
