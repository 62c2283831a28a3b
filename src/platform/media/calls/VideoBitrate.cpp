#include "VideoBitrate.h"

#include <algorithm>

using namespace std::chrono_literals;

int VideoBitrate::next(const Report& report) {
    const auto before = last.value_or(report);
    // The share of lost packets means nothing if there are only a few packets.
    if (last && report.sent - before.sent < 20)
        return rate;
    last = report;
    // The route can become longer, so slowly forget the shortest time.
    shortest *= 1.02;
    if (report.roundTrip > 0s)
        shortest = std::min(shortest, report.roundTrip);
    const double missed = double(report.missed - before.missed) / double(report.sent - before.sent + 1);
    // An overloaded network first delays packets before it loses any.
    if (missed > 0.1 || report.roundTrip > shortest + 150ms) {
        wasTooMuch = true;
        rate = int(rate * 0.7);
    } else if (missed < 0.02) {
        rate = int(rate * (wasTooMuch ? 1.08 : 1.3));
    }
    return rate = std::clamp(rate, minimum, maximum);
}
