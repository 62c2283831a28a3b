#pragma once

#include <QtGlobal>
#include <chrono>
#include <optional>

/// Calculates the bitrate for pictures that reaches the other side, from its reports. Without this limit,
/// pictures would displace the sound on a slow network.
class VideoBitrate {
public:
    struct Report {
        /// The number of packets since the beginning: all of them, and those that the other side has
        /// requested again.
        quint64 sent = 0;
        quint64 missed = 0;
        /// The time to the other side and back, or 0 while it is unknown.
        std::chrono::duration<double> roundTrip{};
    };

    static constexpr int first = 700'000;
    static constexpr int maximum = 2'500'000;
    static constexpr int minimum = 100'000;

    /// Returns the new bitrate. Call this once a second.
    int next(const Report& report);

private:
    int rate = first;
    bool wasTooMuch = false;
    std::optional<Report> last;
    /// The time to the other side and back without any congestion.
    std::chrono::duration<double> shortest = std::chrono::hours(1);
};
