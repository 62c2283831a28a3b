#pragma once

#include "Pipeline.h"
#include "SoundServer.h"

class PeerElements;

/// A sound device of a call. It has its own pipeline, so that the call continues if the device fails.
class CallDevice {
public:
    using Make = std::function<ElementPointer(const QByteArray& device)>;

    /// `substitute` is used if there is no device, and while the device fails. It may be empty.
    CallDevice(Make make, QByteArray substitute);

    /// Changes the device, or uses none if it is empty.
    void use(const QByteArray& device);

private:
    void open(const QByteArray& source);

    const Make make;
    const QByteArray substitute;
    QByteArray device;
    std::unique_ptr<Pipeline> pipeline;
    RunningTask retry;
    TaskScope scope;
};

/// The microphone and the loudspeakers during a call. They follow the desktop's default devices, and devices
/// that are plugged in or out.
class CallSound {
public:
    explicit CallSound(const std::shared_ptr<PeerElements>& call);

private:
    void follow(const SoundRoutes& routes);

    CallDevice loudspeaker;
    CallDevice microphone;
    std::unique_ptr<SoundServer> server;
};
