#pragma once

#include <QtGlobal>
#include <optional>
#include <utility>

/// Notices that nothing of the microphone leaves while the other side is still heard.
class CallAudioMonitor {
public:
    struct Sample {
        /// In bytes, since the call began.
        std::optional<quint64> sent;
        quint64 received = 0;
        bool muted = false;
    };

    /// Whether it has stopped, by this and the samples before.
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
