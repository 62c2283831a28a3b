#include "PendingWork.h"

#include "Clock.h"
#include "FailureReporter.h"
#include "StartAndWait.h"

#include <QPointer>

namespace {

constexpr auto timeout = 8s;

} // namespace

Task<> PendingWork::finish(TaskScope& scope, Work work, QString about, Kind kind) {
    const auto asker = std::make_shared<std::monostate>();
    co_await startAndWait(scope,
                          [session = session, open = begin(kind), work = std::move(work), about,
                           page = std::weak_ptr(asker)]() -> Task<> {
                              try {
                                  co_await work();
                              } catch (const std::exception& failure) {
                                  if (page.expired())
                                      session.get<FailureReporter>().reportInBackground(failure, about);
                                  throw;
                              }
                          });
}

std::shared_ptr<const void> PendingWork::begin(Kind kind) {
    count(kind, 1);
    return {nullptr, [part = QPointer(this), kind](const void*) {
                if (part)
                    part->count(kind, -1);
            }};
}

void PendingWork::count(Kind kind, int number) {
    if (kind == Kind::change)
        changes = changes + number;
    all = all + number;
}

Task<> PendingWork::ended(QProperty<int>& open) {
    const auto end = Clock::now() + timeout;
    // A change may start another one when it finishes.
    while (open > 0 && Clock::now() < end) {
        const SharedPromise<std::monostate> done;
        const auto change = open.addNotifier([&] {
            if (open == 0)
                done.resolve({});
        });
        // The part's own scope would cancel the timeout when the session ends.
        TaskScope waiting;
        waiting.start([done, end]() -> Task<> {
            co_await sleepUntil(end);
            done.resolve({});
        });
        co_await done;
    }
}

#include "moc_PendingWork.cpp"
