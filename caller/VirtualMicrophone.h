#pragma once

#include "Pipe.h"

#include <QMutex>
#include <atomic>
#include <thread>

/// A simulated microphone. It plays what was passed to `say`, and silence in between.
class VirtualMicrophone {
public:
    VirtualMicrophone();
    ~VirtualMicrophone();

    /// The beginning of a pipeline, in the syntax of gst-launch.
    QByteArray source() const;
    void say(const QByteArray& sound);
    void stopSpeaking();
    /// The current loudness, from 0 to 1. Thread-safe.
    double loudness() const { return level; }

private:
    void work();

    Pipe pipe;
    QMutex mutex;
    QByteArray sound;
    std::atomic<double> level = 0;
    std::thread worker;
};
