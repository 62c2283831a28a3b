#pragma once

#include "Task.h"

#include <QProperty>
#include <functional>

/// An observer that tells once a turn of the event loop that something it has read has changed. For what is
/// worked out of a list; a binding would be at it again with every single change.
class Follower {
public:
    explicit Follower(std::function<void()> changed)
        : changed(std::move(changed)) {}

    /// Calls the function now. What it reads is followed until the next call, or the next change.
    void follow(const std::function<void()>& read);

private:
    Task<> tell();

    std::function<void()> changed;
    QProperty<int> changes;
    TaskScope scope;
};
