#include "SleepUntil.h"

#include "Clock.h"
#include "Today.h"

#include <set>

namespace {

/// Ends when the date may have been reached: after the time that remains now, or when the clock has been set.
/// The caller has to check the date again.
class DateSleep final : public Awaitable {
public:
    explicit DateSleep(const QDateTime& date)
        : clock(Clock::current())
        , span(clock.dateTime().msecsTo(date)) {}
    ~DateSleep() override {
        clock.clear(alarm);
        open().erase(this);
    }
    void await_resume() const { checkCancelled(); }
    void wake() { finish(); }

    static std::set<DateSleep*>& open() {
        static std::set<DateSleep*> sleeps;
        return sleeps;
    }

private:
    void begin() override {
        updateToday();
        open().insert(this);
        // Dates in the far future would overflow the clock.
        alarm =
            clock.set(clock.time() + std::min<std::chrono::milliseconds>(span, 24h), [this] { finish(); });
    }

    Clock& clock;
    std::chrono::milliseconds span;
    Clock::Alarm alarm;
};

} // namespace

Task<> sleepUntil(QDateTime date) {
    while (Clock::date() < date)
        co_await DateSleep(date);
}

void notifyClockChanged() {
    updateToday();
    for (auto* const sleep : DateSleep::open())
        sleep->wake();
}
