#pragma once

#include "Observed.h"
#include "SoundServer.h"

/// The microphones and loudspeakers of the desktop, as they are while this exists. Without a sound server
/// there are none.
class CallAudioRoutes : public QObject {
    Q_OBJECT
public:
    using Routes = std::vector<SoundRoute>;
    /// In the system's order.
    DERIVED(Routes, inputs)
    DERIVED(Routes, outputs)
    /// The ids of those that the person has chosen for the desktop; empty without one.
    DERIVED(QString, input)
    DERIVED(QString, output)

public:
    CallAudioRoutes();

    /// Chooses it for the desktop, and so for all programs. Throws `MediaFailure`.
    Task<> select(QString id, bool input) { return server.choose(std::move(id), input); }

private:
    SoundServer server;
};
