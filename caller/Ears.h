#pragma once

#include "Pipe.h"

#include <QElapsedTimer>
#include <QSocketNotifier>
#include <QTimer>

/// Notices in a call when the other begins to speak, and when they have ended.
class Ears : public QObject {
    Q_OBJECT

public:
    Ears();

    /// For gst-launch.
    QByteArray sink() const;
    bool hears() const { return hearing; }
    /// While this side speaks, some of it comes back.
    void expectEcho(bool expected) { threshold = expected ? 0.04 : 0.01; }

Q_SIGNALS:
    void began();
    /// They spoke for so long, until so long ago.
    void ended(int milliseconds, int pause);

private:
    void read();
    void listen();

    Pipe pipe;
    QSocketNotifier sound{pipe.reader(), QSocketNotifier::Read};
    QTimer pulse;
    QByteArray rest;
    double threshold = 0.01;
    bool hearing = false;
    /// How much of the last moment was loud, in milliseconds.
    int loud = 0;
    QElapsedTimer sinceBegin;
    QElapsedTimer sinceLoud;
};
