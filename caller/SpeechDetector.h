#pragma once

#include "Pipe.h"

#include <QElapsedTimer>
#include <QSocketNotifier>
#include <QTimer>

/// Detects when the other side of a call begins and stops speaking.
class SpeechDetector : public QObject {
    Q_OBJECT

public:
    SpeechDetector();

    /// The end of a pipeline that plays the call's sound, in the syntax of gst-launch.
    QByteArray sink() const;
    bool isSpeechDetected() const { return hearing; }
    /// Raises the threshold while this side speaks, because some of its sound comes back.
    void expectEcho(bool expected) { threshold = expected ? 0.04 : 0.01; }

Q_SIGNALS:
    void began();
    /// `milliseconds` is how long the other side has spoken, and `pause` how long ago it stopped.
    void ended(int milliseconds, int pause);

private:
    void read();
    void listen();

    Pipe pipe;
    QSocketNotifier sound{pipe.reader(), QSocketNotifier::Read};
    QTimer pulse;
    QByteArray remainingSamples;
    double threshold = 0.01;
    bool hearing = false;
    /// How long it has recently been loud, in milliseconds. Quiet moments reduce it by half of their length.
    int loud = 0;
    QElapsedTimer sinceBegin;
    QElapsedTimer sinceLoud;
};
