#include "SoundLevels.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr std::size_t step = 8;
constexpr std::size_t maximum = 65'536;
/// The lowest peak that is raised to 1, so that the noise in a silent recording stays low.
constexpr float quietest = 0.01F;

} // namespace

void SoundLevels::add(const float* samples, std::size_t frames, std::size_t channels) {
    for (std::size_t frame = 0; frame < frames; ++frame, ++total) {
        if (total % step != 0)
            continue;
        const float level = std::abs(samples[frame * channels]);
        if (std::isfinite(level))
            loudest = std::max(loudest, level);
        if ((total + step) % span == 0)
            addPeak(std::exchange(loudest, 0.0F));
    }
}

void SoundLevels::addPeak(float peak) {
    peaks.push_back(peak);
    if (peaks.size() < maximum)
        return;
    for (std::size_t pair = 0; pair < maximum / 2; ++pair)
        peaks[pair] = std::max(peaks[2 * pair], peaks[2 * pair + 1]);
    peaks.resize(maximum / 2);
    span *= 2;
}

std::vector<double> SoundLevels::levels() const {
    std::vector<float> levels(count);
    const auto raise = [&](std::size_t frame, float peak) {
        auto& level = levels[std::min(frame * count / std::max<std::size_t>(total, 1), count - 1)];
        level = std::max(level, peak);
    };
    for (std::size_t index = 0; index < peaks.size(); ++index)
        raise(index * span, peaks[index]);
    raise(peaks.size() * span, loudest);

    const float peak = std::max(quietest, *std::ranges::max_element(levels));
    std::vector<double> heights;
    for (const float level : levels)
        heights.push_back(std::sqrt(level / peak));
    return heights;
}
