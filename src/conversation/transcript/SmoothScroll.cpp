#include "SmoothScroll.h"

#include <cmath>

namespace {

/// After so many milliseconds about a third of the way is left.
constexpr double slowness = 55;

} // namespace

void SmoothScroll::add(int pixels) {
    if (state() == Stopped) {
        rest = 0;
        last = 0;
    } else if (rest * pixels < 0) {
        rest = 0; // the other way: at once
    }
    rest += pixels;
    start();
}

void SmoothScroll::updateCurrentTime(int now) {
    const double share = 1 - std::exp((last - now) / slowness);
    const double step = std::abs(rest) <= 1 ? rest : std::round(rest * share);
    if (step != 0) {
        // Otherwise the time counts for the next frame: quick ones are too short for the last few pixels.
        last = now;
        rest -= step;
        move(int(step));
    }
    if (std::abs(rest) < 1)
        stop();
}
