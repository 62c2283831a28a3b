#pragma once

#include <QByteArray>

/// The devices for sound and pictures, in the syntax of gst-launch. If one is empty, the desktop's default is
/// used. The variables `VYN_MICROPHONE`, `VYN_LOUDSPEAKER` and `VYN_CAMERA` replace them, for computers
/// without such devices. Tests change them here.
struct MediaDevices {
    QByteArray microphone = qgetenv("VYN_MICROPHONE");
    QByteArray loudspeaker = qgetenv("VYN_LOUDSPEAKER");
    QByteArray camera = qgetenv("VYN_CAMERA");

    static MediaDevices& current();
};
