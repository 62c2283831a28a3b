#pragma once

#include "Observed.h"
#include "SoundServer.h"

/// The current microphones and loudspeakers of the desktop. Without a sound server, there are none.
class CallAudioRoutes : public QObject {
    Q_OBJECT
public:
    using Routes = std::vector<SoundRoute>;
    /// In the system's order.
    DERIVED(Routes, inputs)
    DERIVED(Routes, outputs)
    /// The ids of the desktop's default devices, or empty if there are none.
    DERIVED(QString, input)
    DERIVED(QString, output)

public:
    CallAudioRoutes();

    /// Changes the desktop's default device, which affects all programs. Throws `MediaFailure`.
    Task<> select(QString id, bool input) { return server.choose(std::move(id), input); }

private:
    SoundServer server;
};
