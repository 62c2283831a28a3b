#pragma once

#include "Pipe.h"

#include <QMutex>
#include <atomic>
#include <thread>

/// Speaks into a call as its microphone would: what is said, and silence in between.
class Mouth {
public:
    Mouth();
    ~Mouth();

    /// For gst-launch.
    QByteArray source() const;
    void say(const QByteArray& sound);
    void hush();
    /// How loud this moment is, from 0 to 1. From any thread.
    double loudness() const { return level; }

private:
    void work();

    Pipe pipe;
    QMutex mutex;
    QByteArray sound;
    std::atomic<double> level = 0;
    std::thread worker;
};
