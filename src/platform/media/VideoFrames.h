#pragma once

#include "Pipeline.h"

#include <QMutex>

/// The newest picture of a video. The decoder's thread passes it to the thread that draws.
class VideoFrames {
public:
    QImage newest() const;

    /// Creates the last element of a video pipeline. `onEvent` is called for a new picture, and not again
    /// before `newest` has returned it.
    static ElementPointer makeSink(const std::shared_ptr<VideoFrames>& frames,
                                   const Pipeline::EventHandler& onEvent);

private:
    void put(QImage picture, const Pipeline::EventHandler& onEvent);

    mutable QMutex mutex;
    mutable bool isTold = false;
    QImage picture;
};
