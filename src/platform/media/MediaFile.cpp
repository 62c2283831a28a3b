#include "MediaFile.h"

#include "DecoderLimits.h"

#include <QDeadlineTimer>

namespace {

constexpr auto timeout = std::chrono::seconds(5);

} // namespace

MediaFile::MediaFile(const QByteArray& description, const std::atomic_bool& isCancelled)
    : pipeline(makeElement(description))
    , end(partOf(pipeline, "end"))
    , isCancelled(isCancelled) {
    limitDecoders(pipeline);
}

MediaFile::~MediaFile() {
    gst.element_set_state(pipeline.get(), GST_STATE_NULL);
}

SamplePointer MediaFile::first() {
    gst.element_set_state(pipeline.get(), GST_STATE_PAUSED);
    auto sample = pull("try-pull-preroll");
    if (!sample)
        throw MediaFailure(QStringLiteral("The file contains nothing that can be decoded."));
    return sample;
}

SamplePointer MediaFile::next() {
    gst.element_set_state(pipeline.get(), GST_STATE_PLAYING);
    return pull("try-pull-sample");
}

double MediaFile::duration() const {
    gint64 duration = 0;
    gst.element_query_duration(pipeline.get(), GST_FORMAT_TIME, &duration);
    return std::max(0.0, double(duration) / GST_SECOND);
}

SamplePointer MediaFile::pull(const char* signal) const {
    const QDeadlineTimer deadline(timeout);
    while (!deadline.hasExpired() && !isCancelled) {
        GstSample* sample = nullptr;
        g_signal_emit_by_name(end.get(), signal, 20 * GST_MSECOND, &sample);
        if (sample)
            return SamplePointer(sample);
        gboolean isOver = false;
        g_object_get(end.get(), "eos", &isOver, nullptr);
        if (isOver || hasFailed())
            return nullptr;
    }
    throw MediaFailure(QStringLiteral("Decoding takes too long."));
}

bool MediaFile::hasFailed() const {
    GstBus* const bus = gst.element_get_bus(pipeline.get());
    const MessagePointer error(gst.bus_timed_pop_filtered(bus, 0, GST_MESSAGE_ERROR));
    gst.object_unref(bus);
    return bool(error);
}
