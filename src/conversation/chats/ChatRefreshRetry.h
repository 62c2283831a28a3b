#pragma once

#include "Log.h"
#include "Task.h"

#include <functional>

/// Repeats what an outage has cut off, with growing pauses, until nothing of it is pending.
class ChatRefreshRetry {
public:
    /// The work tells whether something is still pending. While earlier work is repeated, nothing happens.
    void schedule(std::function<Task<bool>()> work);
    void stop() { retry.reset(); }

private:
    Task<> run(std::function<Task<bool>()> work) const;

    RunningTask retry;
    Log log{"ChatRefresh"};
    TaskScope scope;
};
