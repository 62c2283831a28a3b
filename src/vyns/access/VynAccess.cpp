#include "VynAccess.h"

#include "Failure.h"
#include "FailureNotices.h"

#include <QScopeGuard>

VynAccess::VynAccess() {
    busy.setBinding([this] { return reading != 0 || writing; });
}

void VynAccess::open(QObject* page) {
    this->page = page;
    const bool isFirst = !std::exchange(visited, true);
    const bool isFresh = prepared && Clock::now() - *prepared < 10s;
    if (isFirst && (reading != 0 || isFresh))
        return;
    const auto read = scope.start(refresh());
    connect(page, &QObject::destroyed, this, [read] { read.cancel(); });
}

Task<> VynAccess::refresh() {
    if (writing)
        co_return;
    const int number = ++lastRead;
    reading = number;
    error = QString();
    reloads.begin();
    const auto ended = qScopeGuard([&] {
        if (reading == number)
            reading = 0;
        catchUp();
    });
    try {
        const auto show = co_await load();
        if (reading != number)
            co_return;
        show();
        loaded = true;
    } catch (const std::exception& failure) {
        if (reading == number)
            fail(failure);
    }
}

Task<> VynAccess::prepare() {
    if (visited || busy || loaded)
        co_return;
    co_await refresh();
    if (!visited && loaded)
        prepared = Clock::now();
}

void VynAccess::catchUp() {
    if (loaded && !busy)
        scope.start(reloads.catchUp());
}

Task<> VynAccess::reloadQuietly() {
    const int before = lastRead;
    try {
        const auto show = co_await load();
        // A load or change that began in the meantime is newer.
        if (lastRead == before)
            show();
    } catch (const std::exception&) {
        // Keep the data: it is reloaded when the connection is back.
    }
}

void VynAccess::change(Work work) {
    if (busy)
        return;
    ++lastRead;
    // Its response will be ignored.
    if (reloads.isReading())
        expectChange();
    writing = true;
    error = QString();
    scope.start(finish(std::move(work)));
}

Task<> VynAccess::finish(Work work) {
    const auto ended = qScopeGuard([this] {
        writing = false;
        catchUp();
    });
    try {
        const auto show = co_await work();
        show();
        loaded = true;
    } catch (const Interrupted& failure) {
        // The session has ended, so there is no notice.
        fail(failure);
    } catch (const std::exception& failure) {
        fail(failure);
        if (!page)
            FailureNotices::shared().add(
                {.title = tr("Couldn’t complete the action"), .about = tr("Agent Info"), .reason = error});
    }
}

void VynAccess::fail(const std::exception& failure) {
    loaded = false;
    error = describe(failure);
}

#include "moc_VynAccess.cpp"
