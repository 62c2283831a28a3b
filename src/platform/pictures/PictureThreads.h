#pragma once

#include "Worker.h"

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
                                             throw Cancelled();
                                         return work();
                                     });
}
