#pragma once

#include <QByteArray>

/// Where sound comes from and goes to: elements of GStreamer. Tests put others in their place.
struct SoundDevices {
    /// Empty for the microphone that the person has chosen for the desktop.
    QByteArray microphone;
    QByteArray loudspeaker = "pulsesink";

    static SoundDevices& current();
};
