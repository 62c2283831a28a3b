#pragma once

#include <cstddef>
#include <vector>

/// Reduces a recording of unknown length to forty levels while it is read, in little memory.
class SoundLevels {
public:
    static constexpr std::size_t count = 40;

    /// Only the first channel is measured.
    void add(const float* samples, std::size_t frames, std::size_t channels);
    std::size_t frames() const { return total; }
    /// The loudest is 1; quiet ones are lifted so that they can be seen.
    std::vector<double> levels() const;

private:
    void keep(float peak);

    /// One peak for each `span` frames.
    std::vector<float> peaks;
    std::size_t span = 8;
    float loudest = 0;
    std::size_t total = 0;
};
