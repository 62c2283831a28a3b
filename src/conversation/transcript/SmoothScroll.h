#pragma once

#include <QAbstractAnimation>
#include <functional>

/// Spreads the steps of a mouse wheel or a key over the next frames: quick at first, then ever slower.
class SmoothScroll final : public QAbstractAnimation {
public:
    explicit SmoothScroll(std::function<void(int)> move)
        : move(std::move(move)) {}

    /// More pixels, on top of those that are still to come.
    void add(int pixels);
    int duration() const override { return -1; }

private:
    void updateCurrentTime(int now) override;

    std::function<void(int)> move;
    double rest = 0;
    int last = 0;
};
