#include "Clock.h"

#include "SleepUntil.h"
#include "Today.h"

#include <QCoreApplication>
#include <QSocketNotifier>
#include <sys/timerfd.h>
#include <time.h>
#include <unistd.h>

namespace {

timespec toTimespec(std::chrono::nanoseconds span) {
    return {.tv_sec = span.count() / 1'000'000'000, .tv_nsec = span.count() % 1'000'000'000};
}

/// Uses a timerfd, because Qt's timers stop while the computer sleeps.
class SystemClock final : public Clock {
public:
    SystemClock()
        : file(timerfd_create(CLOCK_BOOTTIME, TFD_NONBLOCK | TFD_CLOEXEC)) {}
    ~SystemClock() override { close(file); }

    time_point time() const override {
        timespec now;
        clock_gettime(CLOCK_BOOTTIME, &now);
        return time_point(std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec));
    }
    QDateTime dateTime() const override { return QDateTime::currentDateTimeUtc(); }

private:
    void arm(std::optional<time_point> next) override {
        if (!notifier)
            listen();
        itimerspec timer = {};
        if (next) // zero would disarm the timer
            timer.it_value = toTimespec(std::max(next->time_since_epoch(), duration(1)));
        timerfd_settime(file, TFD_TIMER_ABSTIME, &timer, nullptr);
    }

    void listen() {
        notifier = new QSocketNotifier(file, QSocketNotifier::Read, qApp);
        QObject::connect(notifier, &QSocketNotifier::activated, notifier, [this] {
            quint64 expirations;
            [[maybe_unused]] const auto size = read(file, &expirations, sizeof expirations);
            ringDue();
        });
        QObject::connect(notifier, &QObject::destroyed, notifier, [this] { notifier = nullptr; });
    }

    int file;
    QSocketNotifier* notifier = nullptr;
};

Clock*& currentClock() {
    static SystemClock system;
    static Clock* current = &system;
    return current;
}

} // namespace

Clock& Clock::current() {
    return *currentClock();
}

Clock::Alarm Clock::set(time_point due, std::function<void()> ring) {
    const auto before = next();
    const Alarm alarm(due, ++lastNumber);
    alarms.emplace(alarm, std::move(ring));
    if (next() != before)
        arm(next());
    return alarm;
}

void Clock::clear(const Alarm& alarm) {
    const auto before = next();
    alarms.erase(alarm);
    if (next() != before)
        arm(next());
}

std::optional<Clock::time_point> Clock::next() const {
    return alarms.empty() ? std::nullopt : std::optional(alarms.begin()->first.first);
}

void Clock::ringDue() {
    while (!alarms.empty() && alarms.begin()->first.first <= time())
        alarms.extract(alarms.begin()).mapped()();
    arm(next());
}

Sleep::~Sleep() {
    if (clock)
        clock->clear(alarm);
}

void Sleep::begin() {
    clock = &Clock::current();
    alarm = clock->set(due, [this] { finish(); });
}

ManualClock::ManualClock()
    : previous(std::exchange(currentClock(), this))
    , start(QDate(2026, 6, 1), QTime(12, 0), Qt::UTC) {
    updateToday();
}

ManualClock::~ManualClock() {
    currentClock() = previous;
    updateToday();
}

QDateTime ManualClock::dateTime() const {
    const auto passed = present.time_since_epoch() - std::chrono::hours(1);
    return start.addMSecs(std::chrono::duration_cast<std::chrono::milliseconds>(passed).count());
}

void ManualClock::setDateTime(const QDateTime& date) {
    start = start.addMSecs(dateTime().msecsTo(date));
    notifyClockChanged();
}

void ManualClock::advance(duration span) {
    runReadyTasks();
    const auto end = present + span;
    while (next() && *next() <= end) {
        present = std::max(present, *next());
        ringDue();
        runReadyTasks();
    }
    present = end;
    updateToday();
}
