#pragma once

#include "Clock.h"
#include "PeopleCallSignal.h"

class TransportFailure;

struct PeopleCallSending {
    /// When to give up; absent to retry as long as `isWanted` returns true.
    std::optional<Clock::time_point> until;
    std::function<bool()> isWanted;
    /// Called if the first attempt has failed.
    std::function<void(const TransportFailure& failure)> interrupted;
};

/// Sends the signal, and retries while the channel is interrupted. Returns the number of the successful
/// attempt, or 0 if `isWanted` returns false.
Task<int> sendSignal(ChatEvents& events, PeopleCallSignal::Outgoing signal, PeopleCallSending options);
