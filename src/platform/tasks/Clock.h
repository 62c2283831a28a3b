#pragma once

#include "Task.h"

#include <QDateTime>
#include <chrono>
#include <functional>
#include <map>

using namespace std::chrono_literals;

/// Time that counts on while the computer sleeps. All waits of the program go through the current clock, so
/// that tests can move it by hand.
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

    /// Calls back once, from the event loop, at that time or soon after it.
    Alarm set(time_point due, std::function<void()> ring);
    void clear(const Alarm& alarm);

protected:
    /// Asks for a call of `ringDue` at that time; none when nothing waits any longer.
    virtual void arm(std::optional<time_point> next) = 0;
    void ringDue();
    std::optional<time_point> next() const;

private:
    std::map<Alarm, std::function<void()>> alarms;
    quint64 lastNumber = 0;
};

class Sleep final : public Wait {
public:
    explicit Sleep(Clock::time_point due)
        : due(due) {}
    ~Sleep() override;
    /// Also when that came after its time, but before the task went on.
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

/// A clock for tests: it is the current one while it exists, and stands still until it is moved.
class ManualClock final : public Clock {
public:
    ManualClock();
    ~ManualClock() override;
    time_point time() const override { return present; }
    QDateTime dateTime() const override;

    /// Moves on, ringing each alarm at its own time, with the tasks that it wakes run before the next.
    void advance(duration span);
    void setDateTime(const QDateTime& date);

private:
    void arm(std::optional<time_point>) override {}

    Clock* previous;
    time_point present{std::chrono::hours(1)};
    QDateTime start;
};
