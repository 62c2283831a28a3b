#include "BegunWork.h"

#include "Clock.h"
#include "Failures.h"
#include "StartAndWait.h"

#include <QPointer>

namespace {

constexpr auto patience = 8s;

} // namespace

Task<> BegunWork::finish(TaskScope& scope, Work work, QString about, Kind kind) {
    const auto asker = std::make_shared<std::monostate>();
    co_await startAndWait(scope,
                          [session = session, open = begin(kind), work = std::move(work), about,
                           page = std::weak_ptr(asker)]() -> Task<> {
                              try {
                                  co_await work();
                              } catch (const std::exception& failure) {
                                  if (page.expired())
                                      session.get<Failures>().tellUnseen(failure, about);
                                  throw;
                              }
                          });
}

std::shared_ptr<const void> BegunWork::begin(Kind kind) {
    count(kind, 1);
    return {nullptr, [part = QPointer(this), kind](const void*) {
                if (part)
                    part->count(kind, -1);
            }};
}

void BegunWork::count(Kind kind, int number) {
    if (kind == Kind::change)
        changes = changes + number;
    all = all + number;
}

Task<> BegunWork::ended(QProperty<int>& open) {
    const auto end = Clock::now() + patience;
    // A change may start another one when it finishes.
    while (open > 0 && Clock::now() < end) {
        const Answer<std::monostate> done;
        const auto change = open.addNotifier([&] {
            if (open == 0)
                done.give({});
        });
        // The part's own scope would cancel the timeout when the session ends.
        TaskScope waiting;
        waiting.start([done, end]() -> Task<> {
            co_await sleepUntil(end);
            done.give({});
        });
        co_await done;
    }
}

#include "moc_BegunWork.cpp"
