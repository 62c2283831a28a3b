#pragma once

#include "Clock.h"
#include "Observed.h"
#include "VideoSource.h"

/// What the other person's camera shows. Their pictures come and go, without a word about it.
class PeopleCallRemoteVideo : public VideoSource {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with a call.")
    /// Pictures have arrived within the last 1.5 seconds.
    DERIVED(bool, hasFrames)

public:
    QImage picture() const override { return newest; }

    /// The next picture; null when there will be no more.
    void show(QImage picture);

private:
    Task<> expire();

    QImage newest;
    Clock::time_point shown;
    RunningTask expiry;
    TaskScope scope;
};
