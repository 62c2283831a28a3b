#include "TypingSignal.h"

void TypingSignal::typed() {
    const auto now = Clock::now();
    if (!lastNotification || now - *lastNotification > 2s) {
        lastNotification = now;
        send(true);
    }
    pause.reset();
    pause = scope.start([this]() -> Task<> {
        co_await sleepFor(3s);
        stop();
    });
}

void TypingSignal::stop() {
    if (!lastNotification)
        return;
    lastNotification.reset();
    send(false);
}
