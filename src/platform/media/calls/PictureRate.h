#pragma once

#include <QtGlobal>
#include <chrono>
#include <optional>

/// How many bits of pictures a second get through to the other side, judged by its reports. Without this,
/// pictures would crowd out the sound on a narrow network.
class PictureRate {
public:
    struct Report {
        /// Packets since the beginning: all, and those that the other side asked for again.
        quint64 sent = 0;
        quint64 missed = 0;
        /// There and back; 0 while it is unknown.
        std::chrono::duration<double> roundTrip{};
    };

    static constexpr int first = 700'000;
    static constexpr int most = 2'500'000;
    static constexpr int least = 100'000;

    /// To be called once a second.
    int next(const Report& report);

private:
    int rate = first;
    bool wasTooMuch = false;
    std::optional<Report> last;
    /// Of an empty network.
    std::chrono::duration<double> shortest = std::chrono::hours(1);
};
