#pragma once

#include "Pipeline.h"
#include "SoundServer.h"

class PeerElements;

/// One device of a call's sound, in a pipeline of its own: the call goes on without it.
class CallDevice {
public:
    using Make = std::function<ElementPointer(const QByteArray& device)>;

    /// The substitute takes its place while there is none or it fails; an empty one stands for nothing.
    CallDevice(Make make, QByteArray substitute);

    /// Empty for none.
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

/// The person's microphone and loudspeakers during a call. They follow what is chosen for the desktop, and
/// what comes and goes.
class CallSound {
public:
    explicit CallSound(const std::shared_ptr<PeerElements>& call);

private:
    void follow(const SoundRoutes& routes);

    CallDevice loudspeaker;
    CallDevice microphone;
    std::unique_ptr<SoundServer> server;
};
