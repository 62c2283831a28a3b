#pragma once

#include <QtGlobal>
#include <optional>
#include <utility>

/// Detects that the microphone's sound isn't being sent, while sound from the other side still arrives.
class CallAudioMonitor {
public:
    struct Sample {
        /// The bytes of sound since the call began. `sent` is absent if it is unknown.
        std::optional<quint64> sent;
        quint64 received = 0;
        bool muted = false;
    };

    /// Returns whether the microphone's sound has stopped, based on this sample and those before it.
    bool sample(const Sample& now) {
        if (now.muted || !now.sent) {
            previous.reset();
            unchanged = 0;
            return false;
        }
        const bool stands = previous && previous->first == *now.sent && previous->second < now.received;
        unchanged = stands ? unchanged + 1 : 0;
        previous = {*now.sent, now.received};
        return unchanged > 1;
    }

private:
    std::optional<std::pair<quint64, quint64>> previous;
    int unchanged = 0;
};
