#pragma once

#include "Pipe.h"

#include <QImage>
#include <functional>
#include <thread>

/// A simulated camera that shows a person's picture. It sways a little, and moves with the voice.
class VirtualCamera {
public:
    /// `loudness` returns 0 to 1, and is called in another thread.
    VirtualCamera(const QString& picture, std::function<double()> loudness);
    ~VirtualCamera();

    /// The beginning of a pipeline, in the syntax of gst-launch.
    QByteArray source() const;

private:
    void work();
    QImage draw(double seconds, double loudness) const;

    QImage person;
    std::function<double()> loudness;
    Pipe pipe;
    std::thread worker;
};
