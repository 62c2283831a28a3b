#pragma once

#include <QAbstractAnimation>
#include <functional>

/// Animates the steps of a mouse wheel or a key. It starts fast and slows down.
class SmoothScroll final : public QAbstractAnimation {
public:
    explicit SmoothScroll(std::function<void(int)> move)
        : move(std::move(move)) {}

    /// Adds pixels to those that are still left.
    void add(int pixels);
    int duration() const override { return -1; }

private:
    void updateCurrentTime(int now) override;

    std::function<void(int)> move;
    double rest = 0;
    int last = 0;
};
