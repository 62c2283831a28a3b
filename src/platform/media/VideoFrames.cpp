#include "VideoFrames.h"

struct VideoFrames::Receiver {
    std::shared_ptr<VideoFrames> frames;
    Pipeline::Tell tell;

    template <const char* pull>
    static GstFlowReturn receive(GstElement* sink, gpointer receiver) {
        GstSample* sample = nullptr;
        g_signal_emit_by_name(sink, pull, &sample);
        if (!sample)
            return GST_FLOW_EOS;
        auto& self = *static_cast<Receiver*>(receiver);
        self.frames->put(pictureOf(SamplePointer(sample)), self.tell);
        return GST_FLOW_OK;
    }
    static void remove(gpointer receiver, GClosure*) { delete static_cast<Receiver*>(receiver); }
};

QImage VideoFrames::newest() const {
    const QMutexLocker lock(&mutex);
    isTold = false;
    return picture;
}

void VideoFrames::put(QImage newPicture, const Pipeline::Tell& tell) {
    {
        const QMutexLocker lock(&mutex);
        picture.swap(newPicture);
        if (std::exchange(isTold, true))
            return;
    }
    tell({.kind = PipelineNews::Picture});
}

ElementPointer VideoFrames::makeSink(const std::shared_ptr<VideoFrames>& frames, const Pipeline::Tell& tell) {
    static constexpr char pullFirst[] = "pull-preroll";
    static constexpr char pullNext[] = "pull-sample";
    // Pictures of phones lie on their side, with a note how to turn them.
    auto sink = makeBin("videoflip video-direction=auto ! videoconvertscale ! "
                        "video/x-raw,format=BGRx,pixel-aspect-ratio=1/1 ! "
                        "appsink name=frames emit-signals=true max-buffers=2");
    const auto end = partOf(sink, "frames");
    const auto connect = [&](const char* signal, auto* receive) {
        g_signal_connect_data(end.get(), signal, G_CALLBACK(receive), new Receiver(frames, tell),
                              &Receiver::remove, {});
    };
    connect("new-preroll", &Receiver::receive<pullFirst>);
    connect("new-sample", &Receiver::receive<pullNext>);
    return sink;
}
