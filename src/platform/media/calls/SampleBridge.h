#pragma once

#include "GStreamer.h"

#include <QMutex>

/// Passes sound or pictures from the end of one pipeline to the beginning of another. Each pipeline has its
/// own devices and its own clock, and can fail or end without affecting the other.
class SampleBridge {
public:
    /// Can be called on any thread.
    void pushSample(SamplePointer sample);
    /// Sets the "appsrc" at the beginning of the second pipeline. If null, samples are dropped.
    void setOutput(ElementPointer beginning);

private:
    GstClockTime timeThere(GstClockTime time);

    QMutex mutex;
    ElementPointer beginning;
    /// The difference between the times of the second and the first pipeline.
    GstClockTimeDiff ahead = 0;
};
