#pragma once

#include "GStreamer.h"

#include <QMutex>

/// Carries sound or pictures from the end of one pipeline to the beginning of another. Each has its own
/// devices and its own clock, and can fail or go without harm to the other.
class SampleBridge {
public:
    /// From any thread.
    void carry(SamplePointer sample);
    /// The "appsrc" where the other begins; none drops what comes.
    void leadTo(ElementPointer beginning);

private:
    GstClockTime timeThere(GstClockTime time);

    QMutex mutex;
    ElementPointer beginning;
    /// Of the first one's time.
    GstClockTimeDiff ahead = 0;
};
