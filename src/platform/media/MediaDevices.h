#pragma once

#include <QByteArray>

/// Where sound and pictures come from and go to: descriptions for gst-launch. Empty stands for what the
/// person has chosen for the desktop. The variables `VYN_MICROPHONE`, `VYN_LOUDSPEAKER` and `VYN_CAMERA` put
/// others in their place, for people without devices; tests do it here.
struct MediaDevices {
    QByteArray microphone = qgetenv("VYN_MICROPHONE");
    QByteArray loudspeaker = qgetenv("VYN_LOUDSPEAKER");
    QByteArray camera = qgetenv("VYN_CAMERA");

    static MediaDevices& current();
};
