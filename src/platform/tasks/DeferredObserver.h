#pragma once

#include "Task.h"

#include <QProperty>
#include <functional>

/// Calls back from the event loop, once, after any of the values that it has read has changed. Use it instead
/// of a binding for what is calculated from a whole list: a binding would be evaluated for every single
/// change.
class DeferredObserver {
public:
    explicit DeferredObserver(std::function<void()> changed)
        : changed(std::move(changed)) {}

    /// Calls `read` immediately. The values that it reads are observed until the next call, or until the
    /// first change.
    void observe(const std::function<void()>& read);

private:
    Task<> notify();

    std::function<void()> changed;
    QProperty<int> changes;
    TaskScope scope;
};
