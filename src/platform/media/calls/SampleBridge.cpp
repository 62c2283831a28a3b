#include "SampleBridge.h"

void SampleBridge::pushSample(SamplePointer sample) {
    const QMutexLocker lock(&mutex);
    auto* buffer = gst.sample_get_buffer(sample.get());
    // The pipeline has no clock before it is playing.
    if (!beginning || GST_STATE(beginning.get()) != GST_STATE_PLAYING || !buffer)
        return;
    // Copy the buffer to change its time. The copy shares the memory.
    auto* copy = GST_BUFFER_CAST(gst.mini_object_copy(GST_MINI_OBJECT_CAST(buffer)));
    GST_BUFFER_PTS(copy) = timeThere(GST_BUFFER_PTS(copy));
    GST_BUFFER_DTS(copy) = GST_CLOCK_TIME_NONE;
    const SamplePointer same(gst.sample_new(copy, gst.sample_get_caps(sample.get()), nullptr, nullptr));
    gst.mini_object_unref(GST_MINI_OBJECT_CAST(copy));
    GstFlowReturn result = GST_FLOW_OK;
    g_signal_emit_by_name(beginning.get(), "push-sample", same.get(), &result);
}

/// Returns the sample's time in the second pipeline. Samples arrive unevenly, so this keeps the distance
/// between their own times, unless the clocks drift apart.
GstClockTime SampleBridge::timeThere(GstClockTime time) {
    const GstClockTime now = gst.element_get_current_running_time(beginning.get());
    if (!GST_CLOCK_TIME_IS_VALID(time) || !GST_CLOCK_TIME_IS_VALID(now))
        return now;
    constexpr auto maxDrift = GstClockTimeDiff(100 * GST_MSECOND);
    if (std::abs(GST_CLOCK_DIFF(time + ahead, now)) > maxDrift)
        ahead = GST_CLOCK_DIFF(time, now);
    return time + ahead;
}

void SampleBridge::setOutput(ElementPointer beginning) {
    const QMutexLocker lock(&mutex);
    this->beginning.swap(beginning);
    ahead = 0;
}
