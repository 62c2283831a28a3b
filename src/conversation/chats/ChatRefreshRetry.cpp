#include "ChatRefreshRetry.h"

#include "Clock.h"

#include <QUuid>

void ChatRefreshRetry::schedule(std::function<Task<bool>()> work) {
    if (!retry.isRunning())
        retry = scope.start(run(std::move(work)));
}

Task<> ChatRefreshRetry::run(std::function<Task<bool>()> work) const {
    const auto id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    log.info("Refresh %1 interrupted", id);
    int attempts = 0;
    for (auto delay = 1s;; delay = std::min(delay * 2, 30s)) {
        co_await sleepFor(delay);
        ++attempts;
        if (!co_await work())
            break;
    }
    log.info("Refresh %1 no longer pending after retry %2", id, attempts);
}
