#include "TypingSignal.h"

void TypingSignal::typed() {
    const auto now = Clock::now();
    if (!told || now - *told > 2s) {
        told = now;
        send(true);
    }
    pause.reset();
    pause = scope.start([this]() -> Task<> {
        co_await sleepFor(3s);
        stop();
    });
}

void TypingSignal::stop() {
    if (!told)
        return;
    told.reset();
    send(false);
}
