#pragma once

#include "Clock.h"
#include "PeopleCallSignal.h"

class TransportFailure;

struct PeopleCallSending {
    /// None for as long as it is wanted.
    std::optional<Clock::time_point> until;
    std::function<bool()> isWanted;
    /// The first try did not get through.
    std::function<void(const TransportFailure& failure)> interrupted;
};

/// Sends the signal, again and again while the channel is interrupted. Returns the number of the try that
/// went out, 0 when nobody wants it any longer.
Task<int> sendSignal(ChatEvents& events, PeopleCallSignal::Outgoing signal, PeopleCallSending options);
