#pragma once

#include "Pipeline.h"

/// One device of a call's sound, in a pipeline of its own. Without it the call goes on, and it is tried again
/// every few seconds: a sound server can come back.
class CallDevice {
public:
    using Make = std::function<ElementPointer()>;

    /// `make` throws `MediaFailure` without the device. `substitute` takes its place then; there may be none.
    explicit CallDevice(Make make, Make substitute = {});

private:
    void use(bool device);

    Make make;
    Make substitute;
    std::unique_ptr<Pipeline> pipeline;
    TaskScope scope;
};

class PeerElements;

/// The person's microphone and loudspeakers, as a call uses them.
class CallSound {
public:
    explicit CallSound(const std::shared_ptr<PeerElements>& call);

private:
    CallDevice loudspeaker;
    CallDevice microphone;
};
