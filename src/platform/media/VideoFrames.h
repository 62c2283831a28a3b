#pragma once

#include "Pipeline.h"

#include <QMutex>

/// The newest picture of a video, on its way from the thread that decodes to the one that draws.
class VideoFrames {
public:
    QImage newest() const;

    /// Makes the element that a video ends in. `tell` hears of each picture, once until it is taken.
    static ElementPointer makeSink(const std::shared_ptr<VideoFrames>& frames, const Pipeline::Tell& tell);

private:
    void put(QImage picture, const Pipeline::Tell& tell);

    mutable QMutex mutex;
    mutable bool isTold = false;
    QImage picture;
};
