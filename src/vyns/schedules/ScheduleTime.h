#pragma once

#include <QDateTime>
#include <QObject>
#include <QtQml/qqmlregistration.h>
#include <optional>

/// When a daily or weekly task runs, by the clocks of its own time zone. It is never converted to another
/// one.
struct ScheduleTime {
    Q_GADGET
    QML_VALUE_TYPE(scheduleTime)
    Q_PROPERTY(QDateTime time MEMBER time)
    Q_PROPERTY(QString frequency READ frequency)
    Q_PROPERTY(QString place READ place)
public:
    QString zone;
    /// "sun" to "sat"; none for every day.
    std::optional<QString> weekday;
    /// The hour and minute, as a time in UTC.
    QDateTime time;

    bool operator==(const ScheduleTime&) const = default;

    /// None for other schedules, and for zones that nobody knows.
    static std::optional<ScheduleTime> parse(const std::optional<QString>& schedule,
                                             const std::optional<QString>& zone);
    /// As the service writes the schedule with another time.
    QString value(const QDateTime& at) const;
    /// How often, in words.
    QString frequency() const;
    /// The zone, as a person reads it.
    QString place() const { return QString(zone).replace('_', ' '); }

    /// Whether this is another time of the day.
    Q_INVOKABLE bool differs(const QDateTime& other) const { return value(other) != value(time); }
};
