#pragma once

#include <QDateTime>
#include <QObject>
#include <QtQml/qqmlregistration.h>
#include <optional>

/// The time of a daily or weekly task. It is shown and edited in the task's own time zone, and never
/// converted.
struct ScheduleTime {
    Q_GADGET
    QML_VALUE_TYPE(scheduleTime)
    Q_PROPERTY(QDateTime time MEMBER time)
    Q_PROPERTY(QString frequency READ frequency)
    Q_PROPERTY(QString place READ place)
public:
    QString zone;
    /// "sun" to "sat"; absent for a daily task.
    std::optional<QString> weekday;
    /// The hour and minute in that time zone, stored as if they were UTC.
    QDateTime time;

    bool operator==(const ScheduleTime&) const = default;

    /// Returns nothing for other kinds of schedules and for unknown time zones.
    static std::optional<ScheduleTime> parse(const std::optional<QString>& schedule,
                                             const std::optional<QString>& zone);
    /// Returns the schedule with another time, in the service's format.
    QString value(const QDateTime& at) const;
    /// The text "Daily", or the name of the weekday.
    QString frequency() const;
    /// The name of the time zone in readable form.
    QString place() const { return QString(zone).replace('_', ' '); }

    /// Whether this is another time of the day.
    Q_INVOKABLE bool differs(const QDateTime& other) const { return value(other) != value(time); }
};
