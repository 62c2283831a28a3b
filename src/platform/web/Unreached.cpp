#include "Unreached.h"

#include "Http.h"

bool isUnreached(const std::exception& failure) {
    using Reason = TransportFailure::Reason;
    const auto* const transport = dynamic_cast<const TransportFailure*>(&failure);
    return transport &&
           (transport->reason == Reason::notConnected || transport->reason == Reason::cannotFindHost ||
            transport->reason == Reason::cannotConnect);
}
