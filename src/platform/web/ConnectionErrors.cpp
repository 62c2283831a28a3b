#include "ConnectionErrors.h"

#include "Http.h"

using Reason = TransportFailure::Reason;

bool isServerUnreachable(const std::exception& failure) {
    const auto* const transport = dynamic_cast<const TransportFailure*>(&failure);
    return transport &&
           (transport->reason == Reason::notConnected || transport->reason == Reason::cannotFindHost ||
            transport->reason == Reason::cannotConnect);
}

bool isReplyIncomplete(const std::exception& failure) {
    const auto* const transport = dynamic_cast<const TransportFailure*>(&failure);
    return transport &&
           (transport->reason == Reason::connectionLost || transport->reason == Reason::timedOut);
}

void requireReachable(int status) {
    if (status >= 502 && status <= 504)
        throw TransportFailure(Reason::cannotConnect);
}
