#include "PendingHangups.h"

#include "PeopleCallSending.h"

#include <QScopeGuard>

PendingHangups::PendingHangups(Session session)
    : SessionPart(std::move(session))
    , events(this->session.get<ChatEvents>()) {}

void PendingHangups::send(const PeopleCallSignal::Outgoing& signal) {
    open.push_back(signal);
    scope.start(deliver(signal));
}

Task<> PendingHangups::deliver(PeopleCallSignal::Outgoing signal) {
    const auto kind = nameOf(signal.kind);
    const auto& call = signal.from.deviceID;
    const auto isThis = [&](const PeopleCallSignal::Outgoing& other) {
        return other.kind == signal.kind && other.from == signal.from;
    };
    const auto over = qScopeGuard([&] {
        std::erase_if(open, isThis);
        std::exchange(change, {}).resolve({});
    });
    try {
        const int attempt = co_await sendSignal(events, signal,
                                                {.until = Clock::now() + 15s,
                                                 .isWanted = [this] { return session.token().has_value(); },
                                                 .interrupted =
                                                     [&](const TransportFailure& failure) {
                                                         log.error("Call %1 %2 interrupted, code %3", call,
                                                                   kind, failure.code());
                                                     }});
        if (attempt == 0)
            throw Interrupted();
        log.info("Call %1 %2 sent on attempt %3", call, kind, attempt);
    } catch (const std::exception& failure) {
        log.error("Call %1 %2 failed, code %3", call, kind, codeOf(failure));
    }
}

Task<> PendingHangups::finish() {
    while (!open.empty())
        co_await change;
}

void PendingHangups::end() {
    for (const auto& signal : open)
        events.sendBeforeClosing(PeopleCallSignal::envelope(signal));
    SessionPart::end();
}
