#pragma once

#include "Log.h"
#include "Task.h"

#include <functional>

/// Retries what has failed during an outage, with growing delays, until nothing is pending.
class ChatRefreshRetry {
public:
    /// `work` returns whether something is still pending. Does nothing while an earlier retry is running.
    void schedule(std::function<Task<bool>()> work);
    void stop() { retry.reset(); }

private:
    Task<> run(std::function<Task<bool>()> work) const;

    RunningTask retry;
    Log log{"ChatRefresh"};
    TaskScope scope;
};
