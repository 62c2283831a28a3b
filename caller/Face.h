#pragma once

#include "Pipe.h"

#include <QImage>
#include <functional>
#include <thread>

/// What a camera would see of somebody who has but a picture: it sways a little, and moves with the voice.
class Face {
public:
    /// The loudness goes from 0 to 1, and is asked for on another thread.
    Face(const QString& picture, std::function<double()> loudness);
    ~Face();

    /// For gst-launch.
    QByteArray source() const;

private:
    void work();
    QImage draw(double seconds, double loudness) const;

    QImage person;
    std::function<double()> loudness;
    Pipe pipe;
    std::thread worker;
};
