#include "PictureRate.h"

#include <algorithm>

using namespace std::chrono_literals;

int PictureRate::next(const Report& report) {
    const auto before = last.value_or(report);
    // Of a few packets the share says nothing.
    if (last && report.sent - before.sent < 20)
        return rate;
    last = report;
    // The way itself can become longer: so this follows, slowly.
    shortest *= 1.02;
    if (report.roundTrip > 0s)
        shortest = std::min(shortest, report.roundTrip);
    const double missed = double(report.missed - before.missed) / double(report.sent - before.sent + 1);
    // What waits on the way makes the way longer, before anything is lost.
    if (missed > 0.1 || report.roundTrip > shortest + 150ms) {
        wasTooMuch = true;
        rate = int(rate * 0.7);
    } else if (missed < 0.02) {
        rate = int(rate * (wasTooMuch ? 1.08 : 1.3));
    }
    return rate = std::clamp(rate, least, most);
}
