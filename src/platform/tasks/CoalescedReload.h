#pragma once

#include "SharedPromise.h"

#include <functional>

/// Combines requests to reload something. One load answers all requests that came before it began. However
/// many come while it is running, only one more load follows.
class CoalescedReload {
public:
    explicit CoalescedReload(std::function<Task<>()> read)
        : read(std::move(read)) {}

    /// Requests a load that `catchUp` will run later.
    void expect() { due = true; }
    bool isDue() const { return due; }
    bool isReading() const { return bool(work); }
    /// Call this when the data is being loaded for another reason: that also answers the requests so far.
    void begin() { due = false; }

    /// Runs the requested load, if any, and waits for it.
    Task<> catchUp();
    /// Requests a load and waits for it.
    Task<> now();

private:
    Task<std::monostate> run();

    const std::function<Task<>()> read;
    SharedTask<std::monostate> work;
    bool due = false;
    bool reloadRequested = false;
};
