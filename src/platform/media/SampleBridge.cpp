#include "SampleBridge.h"

void SampleBridge::carry(SamplePointer sample) {
    const QMutexLocker lock(&mutex);
    auto* buffer = gst.sample_get_buffer(sample.get());
    // Before, it has no clock.
    if (!beginning || GST_STATE(beginning.get()) != GST_STATE_PLAYING || !buffer)
        return;
    // Its memory is shared. The time is told anew by the other's clock.
    auto* copy = GST_BUFFER_CAST(gst.mini_object_copy(GST_MINI_OBJECT_CAST(buffer)));
    GST_BUFFER_PTS(copy) = GST_BUFFER_DTS(copy) = GST_CLOCK_TIME_NONE;
    const SamplePointer timeless(gst.sample_new(copy, gst.sample_get_caps(sample.get()), nullptr, nullptr));
    gst.mini_object_unref(GST_MINI_OBJECT_CAST(copy));
    GstFlowReturn result = GST_FLOW_OK;
    g_signal_emit_by_name(beginning.get(), "push-sample", timeless.get(), &result);
}

void SampleBridge::leadTo(ElementPointer beginning) {
    const QMutexLocker lock(&mutex);
    this->beginning.swap(beginning);
}
