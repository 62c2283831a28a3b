#include "SmoothScroll.h"

#include <cmath>

namespace {

/// After this many milliseconds, about a third of the distance is left.
constexpr double slowness = 55;

} // namespace

void SmoothScroll::add(int pixels) {
    if (state() == Stopped) {
        rest = 0;
        last = 0;
    } else if (rest * pixels < 0) {
        rest = 0; // the direction has changed
    }
    rest += pixels;
    start();
}

void SmoothScroll::updateCurrentTime(int now) {
    const double share = 1 - std::exp((last - now) / slowness);
    const double step = std::abs(rest) <= 1 ? rest : std::round(rest * share);
    if (step != 0) {
        // For a step of 0, the time is added to that of the next frame. Otherwise, the last pixels would
        // never be scrolled at a high frame rate.
        last = now;
        rest -= step;
        move(int(step));
    }
    if (std::abs(rest) < 1)
        stop();
}
