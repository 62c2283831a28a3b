#include "VideoStill.h"

#include "MediaFile.h"

void VideoStill::prepare() {
    startGStreamer();
    // Nearly all videos need this decoder, which takes longest to load.
    makeElement("avdec_h264");
}

VideoStill VideoStill::read(int file, const QSize& room, std::function<bool(qint64)> isAllowed) {
    std::atomic_bool isRefused = false;
    const auto description =
        QStringLiteral("fdsrc fd=%1 ! decodebin name=decoder ! videoconvertscale ! "
                       "video/x-raw,format=BGRx,width=[1,%2],height=[1,%3],pixel-aspect-ratio=1/1 ! "
                       "videoflip video-direction=auto ! appsink name=end")
            .arg(file)
            .arg(room.width())
            .arg(room.height());
    MediaFile video(description.toLatin1(), isRefused);
    atSignal(partOf(video.pipeline, "decoder").get(), "autoplug-continue",
             std::function([&](GstPad*, GstCaps* kind) -> gboolean {
                 int width = 0, height = 0;
                 const auto* const values = gst.caps_get_structure(kind, 0);
                 gst.structure_get_int(values, "width", &width);
                 gst.structure_get_int(values, "height", &height);
                 isRefused = isRefused || !isAllowed(qint64(width) * height);
                 return !isRefused;
             }));
    const auto picture = pictureOf(video.first());
    return {picture.copy(), int(video.duration() * 1000)};
}
