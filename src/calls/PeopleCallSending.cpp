#include "PeopleCallSending.h"

#include "ChatEvents.h"
#include "Http.h"

Task<int> sendSignal(ChatEvents& events, PeopleCallSignal::Outgoing signal, PeopleCallSending options) {
    for (int attempt = 1; options.isWanted(); ++attempt) {
        if (options.until && Clock::now() >= *options.until)
            throw TransportFailure(TransportFailure::Reason::timedOut);
        try {
            co_await ::signal(events, signal);
            co_return attempt;
        } catch (const TransportFailure& failure) {
            if (attempt == 1)
                options.interrupted(failure);
        }
        co_await sleepFor(350ms);
    }
    co_return 0;
}
