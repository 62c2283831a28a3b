#pragma once

#include "Task.h"

#include <QDateTime>
#include <chrono>
#include <functional>
#include <map>

using namespace std::chrono_literals;

/// A clock that keeps running while the computer sleeps. All timeouts and delays of the program use the
/// current clock, so that tests can advance it by hand.
class Clock {
public:
    using rep = std::chrono::nanoseconds::rep;
    using period = std::chrono::nanoseconds::period;
    using duration = std::chrono::nanoseconds;
    using time_point = std::chrono::time_point<Clock>;
    static constexpr bool is_steady = true;
    using Alarm = std::pair<time_point, quint64>;

    static Clock& current();
    static time_point now() { return current().time(); }
    /// The date and time of day, in UTC.
    static QDateTime date() { return current().dateTime(); }

    virtual ~Clock() = default;
    virtual time_point time() const = 0;
    virtual QDateTime dateTime() const = 0;

    /// Calls `ring` once from the event loop, at that time or shortly after.
    Alarm set(time_point due, std::function<void()> ring);
    void clear(const Alarm& alarm);

protected:
    /// Schedules a call of `ringDue` for that time, or none if no alarm is left.
    virtual void arm(std::optional<time_point> next) = 0;
    void ringDue();
    std::optional<time_point> next() const;

private:
    std::map<Alarm, std::function<void()>> alarms;
    quint64 lastNumber = 0;
};

class Sleep final : public Awaitable {
public:
    explicit Sleep(Clock::time_point due)
        : due(due) {}
    ~Sleep() override;
    /// Also throws `Cancelled` if the task was cancelled after the time had passed, but before it continued.
    void await_resume() const { checkCancelled(); }

private:
    void begin() override;

    Clock::time_point due;
    Clock* clock = nullptr;
    Clock::Alarm alarm;
};

inline Sleep sleepUntil(Clock::time_point due) {
    return Sleep(due);
}
inline Sleep sleepFor(Clock::duration span) {
    return Sleep(Clock::now() + span);
}

/// A clock for tests. It is the current clock as long as it exists, and only advances when told to.
class ManualClock final : public Clock {
public:
    ManualClock();
    ~ManualClock() override;
    time_point time() const override { return present; }
    QDateTime dateTime() const override;

    /// Advances the time. Each alarm rings at its own time, and the tasks that it wakes run before the next
    /// alarm.
    void advance(duration span);
    void setDateTime(const QDateTime& date);

private:
    void arm(std::optional<time_point>) override {}

    Clock* previous;
    time_point present{std::chrono::hours(1)};
    QDateTime start;
};
