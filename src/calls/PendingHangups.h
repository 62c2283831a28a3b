#pragma once

#include "ChatEvents.h"
#include "PeopleCallSignal.h"

/// Sends the signals that notify the other side of the end of a call. They may take longer than the call, but
/// are sent before the session or the program closes the channel.
class PendingHangups : public SessionPart {
public:
    explicit PendingHangups(Session session);

    /// Keeps trying for 15 seconds.
    void send(const PeopleCallSignal::Outgoing& signal);
    /// Returns when all signals have been sent or have failed.
    Task<> finish();
    void end() override;

private:
    Task<> deliver(PeopleCallSignal::Outgoing signal);

    Log log{"Calls"};
    ChatEvents& events;
    std::vector<PeopleCallSignal::Outgoing> open;
    SharedPromise<std::monostate> change;
};
