#include "SleepUntil.h"

#include "Clock.h"

#include <QCoreApplication>
#include <QSocketNotifier>
#include <set>
#include <sys/timerfd.h>
#include <unistd.h>

namespace {

/// A timer that is never due, and only breaks off when somebody sets the computer's clock.
class DateChanges {
public:
    void follow() {
        const itimerspec never = {.it_interval = {}, .it_value = {std::numeric_limits<qint32>::max(), 0}};
        timerfd_settime(file, TFD_TIMER_ABSTIME | TFD_TIMER_CANCEL_ON_SET, &never, nullptr);
        if (notifier)
            return;
        notifier = new QSocketNotifier(file, QSocketNotifier::Read, qApp);
        QObject::connect(notifier, &QSocketNotifier::activated, notifier, [this] {
            quint64 expirations;
            [[maybe_unused]] const auto size = read(file, &expirations, sizeof expirations);
            follow();
            dateWasSet();
        });
        QObject::connect(notifier, &QObject::destroyed, notifier, [this] { notifier = nullptr; });
    }

private:
    const int file = timerfd_create(CLOCK_REALTIME, TFD_NONBLOCK | TFD_CLOEXEC);
    QSocketNotifier* notifier = nullptr;
};

/// Ends when the date may have come: after the time that it is away now, or when the clock was set.
class DateSleep final : public Wait {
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
        static DateChanges changes;
        changes.follow();
        open().insert(this);
        // Far dates would not fit into the clock's own count.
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

void dateWasSet() {
    for (auto* const sleep : DateSleep::open())
        sleep->wake();
}
