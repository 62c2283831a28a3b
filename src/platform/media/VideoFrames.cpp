#include "VideoFrames.h"

QImage VideoFrames::newest() const {
    const QMutexLocker lock(&mutex);
    isTold = false;
    return picture;
}

void VideoFrames::put(QImage newPicture, const Pipeline::EventHandler& onEvent) {
    {
        const QMutexLocker lock(&mutex);
        picture.swap(newPicture);
        if (std::exchange(isTold, true))
            return;
    }
    onEvent({.kind = PipelineEvent::Picture});
}

ElementPointer VideoFrames::makeSink(const std::shared_ptr<VideoFrames>& frames,
                                     const Pipeline::EventHandler& onEvent) {
    // Phones store videos sideways, together with the rotation.
    auto sink = makeBin("videoflip video-direction=auto ! videoconvertscale ! "
                        "video/x-raw,format=BGRx,pixel-aspect-ratio=1/1 ! appsink name=frames max-buffers=2");
    onSample(partOf(sink, "frames").get(),
             [frames, onEvent](SamplePointer sample) { frames->put(pictureOf(std::move(sample)), onEvent); });
    return sink;
}
