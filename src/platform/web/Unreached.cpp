#include "Unreached.h"

#include "Http.h"

using Reason = TransportFailure::Reason;

bool isUnreached(const std::exception& failure) {
    const auto* const transport = dynamic_cast<const TransportFailure*>(&failure);
    return transport &&
           (transport->reason == Reason::notConnected || transport->reason == Reason::cannotFindHost ||
            transport->reason == Reason::cannotConnect);
}

bool isBrokenOff(const std::exception& failure) {
    const auto* const transport = dynamic_cast<const TransportFailure*>(&failure);
    return transport &&
           (transport->reason == Reason::connectionLost || transport->reason == Reason::timedOut);
}
