#pragma once

#include <cstddef>
#include <vector>

/// Calculates the waveform of a recording while it is read, without knowing its length, and with little
/// memory.
class SoundLevels {
public:
    static constexpr std::size_t count = 40;

    /// Only the first channel is measured.
    void add(const float* samples, std::size_t frames, std::size_t channels);
    std::size_t frames() const { return total; }
    /// Returns 40 levels. The loudest one is 1, and quiet ones are raised, so that they can be seen.
    std::vector<double> levels() const;

private:
    void addPeak(float peak);

    /// One peak for each `span` frames.
    std::vector<float> peaks;
    std::size_t span = 8;
    float loudest = 0;
    std::size_t total = 0;
};
