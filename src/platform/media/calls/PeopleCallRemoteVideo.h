#pragma once

#include "Clock.h"
#include "Observed.h"
#include "VideoSource.h"

/// The video of the other person's camera. It can start and stop at any time, without any notice.
class PeopleCallRemoteVideo : public VideoSource {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with a call.")
    /// Whether a picture has arrived within the last 1.5 seconds.
    DERIVED(bool, hasFrames)

public:
    QImage picture() const override { return newest; }

    /// Shows the next picture, or null if there won't be any more.
    void show(QImage picture);

private:
    Task<> expire();

    QImage newest;
    Clock::time_point shown;
    RunningTask expiry;
    TaskScope scope;
};
