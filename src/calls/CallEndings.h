#pragma once

#include "ChatEvents.h"
#include "PeopleCallSignal.h"

/// What the other side still has to hear when a call ends here. It outlives the call, and gets out before the
/// channel closes with the session or the program.
class CallEndings : public SessionPart {
public:
    explicit CallEndings(Session session);

    /// Tries for 15 seconds.
    void send(const PeopleCallSignal::Outgoing& signal);
    /// Returns when all have gone out, or were given up.
    Task<> finish();
    void end() override;

private:
    Task<> deliver(PeopleCallSignal::Outgoing signal);

    Log log{"Calls"};
    ChatEvents& events;
    std::vector<PeopleCallSignal::Outgoing> open;
    Answer<std::monostate> change;
};
